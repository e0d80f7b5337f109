/** A list out of an answer; a missing one counts as empty. */
export type Rows<Row> = Row[] | null | undefined;

/** A record out of an answer as a list to add; a missing one adds nothing. */
export const oneOf = <Row>(record: Row | null | undefined): Row[] => (record ? [record] : []);

/**
 * Edits of lists whose rows are told apart by one id. A missing record, or one without an id, matches nothing, and a
 * list in which nothing matches stays the same object.
 */
export function rowsBy<Named extends object>(idOf: (row: Named) => number | undefined) {
  const matches = (record: Named | undefined) => {
    const id = record && idOf(record);
    return (row: Named) => id !== undefined && idOf(row) === id;
  };

  function change<Row extends Named>(rows: Row[], record: Named | undefined, edit: (row: Row) => Row): Row[] {
    const isMeant = matches(record);
    return rows.some(isMeant) ? rows.map((row) => (isMeant(row) ? edit(row) : row)) : rows;
  }

  return {
    change,
    replace: <Row extends Named>(rows: Row[], record: Row | undefined): Row[] =>
      record ? change(rows, record, () => record) : rows,
    remove<Row extends Named>(rows: Row[], record: Named | undefined): Row[] {
      const isMeant = matches(record);
      return rows.some(isMeant) ? rows.filter((row) => !isMeant(row)) : rows;
    },
    /** Rows whose id is not in the list yet. They are not compared with each other. */
    newOf<Row extends Named>(rows: Named[], added: Rows<Row>): Row[] {
      const known = new Set(rows.map(idOf));
      return (added ?? []).filter((row) => !known.has(idOf(row)));
    },
  };
}

export const people = rowsBy((user: { user_id?: number }) => user.user_id);
