/*
 * Shows one of four things for a chart's query: a failure, loading, no rows, or the pie built from
 * the rows with sliceOf. isError is tested before isFetching, so while both are true the failure
 * stays and LoadFailed can show its retry as running. A reload without an error replaces the pie
 * by the loading state, even if older rows are at hand.
 */
import type { ReactNode } from 'react';
import { EmptyState } from '@/core/ui/EmptyState';
import { Loading } from '@/core/ui/Loading';
import { useText } from '@/i18n/i18n';
import type { ChartData } from '../useChartData';
import { ChartSection } from './ChartSection';
import { inSection, LoadFailed } from './LoadFailed';
import { PIE_HEIGHT, PieChart, type PieProps } from './PieChart';
import type { ChartSlice } from './slices';

type Props<Row> = Omit<PieProps, 'slices'> & {
  title: string;
  chart: ChartData<Row[]>;
  sliceOf: (row: Row, index: number) => ChartSlice;
  /** Shown if there are no rows. By default: the report is unavailable. */
  emptyText?: string;
  /** Shown above the chart, also after a failure: the user can choose another filter. */
  children?: ReactNode;
};

/**
 * Loading and empty states are at least as high as the pie, which keeps the section from growing
 * when the pie arrives.
 */
const stateStyle = [inSection, { minHeight: PIE_HEIGHT }];

export function PieSection<Row>({ title, chart, sliceOf, emptyText, children, ...legend }: Props<Row>) {
  const text = useText();
  const { data: rows, isFetching, isError } = chart;
  return (
    <ChartSection title={title}>
      {children}
      {isError ? (
        <LoadFailed chart={chart} />
      ) : isFetching || !rows ? (
        <Loading text={text('opinion:loading')} style={stateStyle} />
      ) : rows.length === 0 ? (
        <EmptyState
          icon={{ name: 'pie-chart' }}
          text={emptyText ?? text('opinion:reportUnavailable')}
          style={stateStyle}
        />
      ) : (
        <PieChart slices={rows.map(sliceOf)} {...legend} />
      )}
    </ChartSection>
  );
}
