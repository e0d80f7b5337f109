import { formatDate } from '@/core/format/dates';
import type { EngagementPeriodRow, EngagementType, Periodicity } from '@/core/records/sponsoring';
import type { Language } from '@/i18n/texts';
import { periodeList } from './periodeList';

export type Engagement = { type: EngagementType; period: Periodicity; rows: EngagementPeriodRow[] };

/** The count is missing for periods without any activity. */
function countOf(row: EngagementPeriodRow, type: EngagementType): number {
  const counts: Record<string, number> | undefined = row[type]?.[0];
  return Math.max(0, Number(counts?.[type === 'votes' ? 'votes' : `total_${type}`])) || 0;
}

/** The data of a line chart: its values, two or three dates below it, and its highest value with the date. */
export function buildEngagementChart({ type, period, rows }: Engagement, language: Language) {
  const format = (date: string | undefined) => formatDate(date, periodeList[period].format, language);
  const starts = rows.map((row) => format(row.date_debut_periode));
  const values = rows.map((row) => countOf(row, type));
  const middle = rows.length < 2 ? [] : [starts[Math.ceil(rows.length / 2)]!];
  const labels = rows.length === 0 ? [] : [starts[0]!, ...middle, format(rows.at(-1)!.date_fin_periode)];
  const highest = Math.max(0, ...values);
  return { labels, values, peak: highest > 0 ? { value: highest, date: starts[values.indexOf(highest)] } : null };
}
