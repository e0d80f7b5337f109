import { StyleSheet } from 'react-native';
import { space } from '@/core/theme/size';
import { FailedState } from '@/core/ui/FailedState';
import type { ChartData } from '../useChartData';

/** Replaces the chart of a section after a failed load. */
export function LoadFailed({ chart, minHeight }: { chart: ChartData<unknown>; minHeight?: number }) {
  const { refetch, isFetching } = chart;
  return <FailedState onRetry={() => void refetch()} isRetrying={isFetching} style={[inSection, { minHeight }]} />;
}

/** Makes components that normally fill the screen fit into a section. */
export const { inSection } = StyleSheet.create({
  inSection: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', padding: space.s },
});
