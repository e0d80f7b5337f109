/** Newest first. Of rows with the same time the one stored later comes first, so that pages stay stable. */
export function newestFirst<Row>(rows: readonly Row[], dateOf: (row: Row) => string): Row[] {
  return oldestFirst(rows, dateOf).reverse();
}

export function oldestFirst<Row>(rows: readonly Row[], dateOf: (row: Row) => string): Row[] {
  return [...rows].sort((a, b) => (dateOf(a) < dateOf(b) ? -1 : dateOf(a) > dateOf(b) ? 1 : 0));
}
