/** Rows of the same moment keep the later stored one first, so that pages never shift. */
export function newestFirst<Row>(rows: readonly Row[], dateOf: (row: Row) => string): Row[] {
  return oldestFirst(rows, dateOf).reverse();
}

export function oldestFirst<Row>(rows: readonly Row[], dateOf: (row: Row) => string): Row[] {
  return [...rows].sort((a, b) => (dateOf(a) < dateOf(b) ? -1 : dateOf(a) > dateOf(b) ? 1 : 0));
}
