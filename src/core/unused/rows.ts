// Helpers of the earlier store in this folder, which no screen uses.

/** A list from an answer of the server. A missing list counts as empty. */
export type Rows<Row> = Row[] | null | undefined;

/** A list with this record, or an empty list if it is missing. */
export const oneOrNone = <Row>(record: Row | null | undefined): Row[] => (record ? [record] : []);

/**
 * Functions that change lists of records with ids. A missing record, or one without an id, matches nothing. If nothing
 * matches, the same array is returned.
 */
export function rowsBy<Identified extends object>(idOf: (row: Identified) => number | undefined) {
  const hasIdOf = (record: Identified | undefined) => {
    const id = record && idOf(record);
    return (row: Identified) => id !== undefined && idOf(row) === id;
  };

  function change<Row extends Identified>(rows: Row[], record: Identified | undefined, edit: (row: Row) => Row): Row[] {
    const matches = hasIdOf(record);
    return rows.some(matches) ? rows.map((row) => (matches(row) ? edit(row) : row)) : rows;
  }

  return {
    change,
    replace: <Row extends Identified>(rows: Row[], record: Row | undefined): Row[] =>
      record ? change(rows, record, () => record) : rows,
    remove<Row extends Identified>(rows: Row[], record: Identified | undefined): Row[] {
      const matches = hasIdOf(record);
      return rows.some(matches) ? rows.filter((row) => !matches(row)) : rows;
    },
    /** The added rows whose id isn't in the list yet. Duplicates among the added rows stay. */
    newOf<Row extends Identified>(rows: Identified[], added: Rows<Row>): Row[] {
      const ids = new Set(rows.map(idOf));
      return (added ?? []).filter((row) => !ids.has(idOf(row)));
    },
  };
}

export const people = rowsBy((user: { user_id?: number }) => user.user_id);
