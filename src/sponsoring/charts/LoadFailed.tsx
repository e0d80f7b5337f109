import { StyleSheet } from 'react-native';
import { space } from '@/core/theme/size';
import { FailedState } from '@/core/ui/FailedState';
import type { ChartData } from '../useChartData';

/** Stands in the place of one section's figures. */
export function LoadFailed({ figures, minHeight }: { figures: ChartData<unknown>; minHeight?: number }) {
  const { refetch, isFetching } = figures;
  return <FailedState onRetry={() => void refetch()} isRetrying={isFetching} style={[inSection, { minHeight }]} />;
}

/** For the states that otherwise fill a whole screen. */
export const { inSection } = StyleSheet.create({
  inSection: { flexGrow: 0, flexShrink: 0, flexBasis: 'auto', padding: space.s },
});
