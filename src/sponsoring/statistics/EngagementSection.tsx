/*
 * Shows one kind of engagement as a line chart over a period that the user can choose.
 * `EngagementSection` keeps the period and loads the rows, and `EngagementChart` has
 * `buildEngagementChart` turn them into values, dates and a peak for `LineChart`. The chart also
 * gets a summary in words. Each section has its own period, so changing one leaves the others as
 * they are.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { EngagementType, Periodicity } from '@/core/records/sponsoring';
import { EmptyState } from '@/core/ui/EmptyState';
import { useInLanguage, useLanguage, useText } from '@/i18n/i18n';
import { fetchEngagement } from '../api';
import { ChartSection } from '../charts/ChartSection';
import { sumOf } from '../charts/geometry';
import { LINE_CHART_HEIGHT, LineChart } from '../charts/LineChart';
import { inSection, LoadFailed } from '../charts/LoadFailed';
import { pickerProps, useChartData } from '../useChartData';
import { buildEngagementChart, type Engagement } from './buildEngagementChart';
import { PeriodPicker } from './pickers';

/**
 * The look of each line, spread into `LineChart`. The `Record` type requires an entry for every
 * engagement type, so a new type without one does not compile.
 */
const lines: Record<EngagementType, { color: string; lineWidth: number }> = {
  views: { color: 'rgb(0, 128, 0)', lineWidth: 4 },
  likes: { color: 'rgb(0, 0, 255)', lineWidth: 4 },
  shares: { color: 'rgb(255, 165, 0)', lineWidth: 3 },
  comments: { color: 'rgb(0, 127, 255)', lineWidth: 4 },
  suggestions: { color: 'rgb(46, 0, 108)', lineWidth: 4 },
  votes: { color: 'rgb(1, 121, 111)', lineWidth: 4 },
};

/** How many views, likes and so on the user's opinions have received per period. */
export function EngagementSection({ type }: { type: EngagementType }) {
  const text = useText();
  const [period, setPeriod] = useState<Periodicity>('ALL_TIME');
  // `type` and `period` belong to the rows: while another period loads, the previous rows stay with their own period.
  const chart = useChartData(['engagement', type, period], async () => ({
    type,
    period,
    rows: await fetchEngagement(type, period),
  }));
  // After a failure the message replaces the chart, even if older rows are present. Otherwise the
  // older rows stay visible but dimmed during loading.
  const { data, isError, isFetching } = chart;
  return (
    <ChartSection title={`${text('profilParam:reach')} - ${text(`profilParam:${type}`)}`} isLoading={isFetching}>
      <PeriodPicker {...pickerProps(chart, period, setPeriod)} withClock />
      {isError ? (
        <LoadFailed chart={chart} minHeight={LINE_CHART_HEIGHT} />
      ) : (
        <View aria-busy={isFetching} style={[styles.chart, isFetching && styles.outdated]}>
          {data && <EngagementChart {...data} />}
        </View>
      )}
    </ChartSection>
  );
}

/**
 * Draws rows that have already been loaded. Its props are the object built by the request, so the
 * dates are formatted for the period of the rows and not for the one just chosen in the dropdown.
 */
export function EngagementChart(engagement: Engagement) {
  const text = useText();
  const inLanguage = useInLanguage();
  const { labels, values, peak } = buildEngagementChart(engagement, useLanguage()); // no peak if all values are 0
  // Empty only if there are no rows at all. Rows that are all 0 still give a flat line. The hooks
  // above must stay before this return, since React needs them to run in the same order in each
  // render.
  if (values.length === 0) {
    const icon = { name: 'activity' } as const;
    return <EmptyState icon={icon} text={text('opinion:reportUnavailable')} style={[inSection, styles.chart]} />;
  }

  const name = text(`profilParam:${engagement.type}`);
  // For the counts 2, 0, 0, 7, 0 from 1 February on, by week and in English, the parts after the
  // name are "01 Feb 2026 – 06 Feb 2026", "Total 9", "Highest 7 (04 Feb 2026)" and "Latest period
  // 0". Without a peak the last two are null and are filtered out before joining.
  const summary = [
    `${name}, ${labels[0]} – ${labels.at(-1)}`,
    `Total ${sumOf(values)}`,
    peak && `${inLanguage('Au plus haut', 'Highest')} ${peak.value} (${peak.date})`,
    peak && `${inLanguage('Dernière période', 'Latest period')} ${values.at(-1)}`,
  ];
  return (
    <LineChart
      name={name}
      values={values}
      labels={labels}
      summary={summary.filter(Boolean).join('. ')}
      {...lines[engagement.type]}
    />
  );
}

/**
 * The minimum height equals that of the chart, so the sections below do not move when the first
 * rows arrive or when there are none.
 */
const styles = StyleSheet.create({
  chart: { minHeight: LINE_CHART_HEIGHT },
  outdated: { opacity: 0.35 },
});
