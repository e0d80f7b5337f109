/** If an id is repeated, the first position and the last record count. */
export const uniqueBy = <Row>(rows: Row[], idOf: (row: Row) => number | string): Row[] => [
  ...new Map(rows.map((row) => [idOf(row), row])).values(),
];

export const uniquePeople = <Row extends { user_id: number }>(rows: Row[]) => uniqueBy(rows, ({ user_id }) => user_id);
