/**
 * Stored rows by id. The ids of each table start at a different number, so that an id from the wrong field finds no
 * row.
 */
export class Table<Row, Id extends keyof Row> {
  private rows = new Map<unknown, Row>();

  constructor(
    private readonly id: Id,
    private next: number,
  ) {}

  insert(fields: Omit<Row, Id>): Row {
    const row = { ...fields, [this.id]: this.next++ } as Row;
    this.rows.set(row[this.id], row);
    return row;
  }

  get(id: number | null | undefined): Row | undefined {
    return this.rows.get(id);
  }

  all(): Row[] {
    return [...this.rows.values()];
  }

  find(test: (row: Row) => boolean): Row | undefined {
    for (const row of this.rows.values()) if (test(row)) return row;
    return undefined;
  }

  filter(test: (row: Row) => boolean): Row[] {
    const found: Row[] = [];
    for (const row of this.rows.values()) if (test(row)) found.push(row);
    return found;
  }

  count(test: (row: Row) => boolean): number {
    let count = 0;
    for (const row of this.rows.values()) if (test(row)) count++;
    return count;
  }

  remove(row: Row): void {
    this.rows.delete(row[this.id]);
  }

  removeWhere(test: (row: Row) => boolean): void {
    for (const row of this.filter(test)) this.remove(row);
  }
}
