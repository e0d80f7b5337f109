/*
 * Checks the dates, values and peak that `buildEngagementChart` derives from rows, including empty
 * and incomplete ones.
 */
import type { EngagementPeriodRow, Periodicity } from '@/core/records/sponsoring';
import { buildEngagementChart } from './buildEngagementChart';

/**
 * Months count from 0, so 1 is February. The time is local, which is why the labels by day can
 * expect 09:30.
 */
const day = (index: number) => new Date(2026, 1, 1 + index, 9, 30).toISOString();
/** One row a day, from 1 February on. */
const rowsOf = (counts: object[]) =>
  counts.map((count, index): EngagementPeriodRow => ({
    date_debut_periode: day(index),
    date_fin_periode: day(index + 1),
    ...count,
  }));

// The middle date is the start of the row at half the length, rounded up: for 5 rows that is index
// 3, 4 February. The last date is the end of the last row, 6 February. A single row has no middle.
test.each<[number, Periodicity, string[]]>([
  [0, 'WEEK', []],
  [1, 'YEAR', ['févr. 2026', 'févr. 2026']],
  [2, 'DAY', ['01 févr. 09:30', '02 févr. 09:30', '03 févr. 09:30']],
  [5, 'WEEK', ['01 févr. 2026', '04 févr. 2026', '06 févr. 2026']],
])('the dates below a chart are its start, middle and end: %i rows, period %s', (length, period, labels) => {
  const rows = rowsOf(Array.from({ length }, () => ({})));
  expect(buildEngagementChart({ type: 'views', period, rows }, 'fr').labels).toEqual(labels);
});

// An empty list, a missing field and a null entry all give 0, and the string "7" is read as a
// number. The peak is at index 3, hence 4 February.
test('a period without data counts as 0, and votes are read from their own field', () => {
  const rows = rowsOf([{ votes: [{ votes: 2 }] }, { votes: [] }, {}, { votes: [{ votes: '7' }] }, { votes: [null] }]);
  expect(buildEngagementChart({ type: 'votes', period: 'WEEK', rows }, 'en')).toMatchObject({
    values: [2, 0, 0, 7, 0],
    peak: { value: 7, date: '04 Feb 2026' },
  });
});
