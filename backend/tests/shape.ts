/**
 * The expected type of a value. `text?` and the like may be null. `int/digits`: a whole number, also as text. `flag`:
 * 0, 1 or a boolean.
 */
export type Kind =
  'int' | 'int/digits' | 'number' | 'text' | 'date' | 'address' | '0/1' | 'true/false' | 'flag' | 'any';

export type Shape =
  | Kind
  | `${Kind}?`
  /** Exactly this value. */
  | true
  | false
  | null
  /** One of these values. */
  | { oneOf: readonly (string | number | null)[] }
  /** This shape or null. */
  | { orNull: Shape }
  /** The field may be missing. */
  | { orAbsent: Shape }
  /** A list, which must not be empty if `rows` is set. */
  | { each: Shape; rows?: true }
  /** A record with exactly these fields. */
  | { fields: Record<string, Shape> }
  /** For records that contain records of the same kind. */
  | (() => Shape);

/** Expects all fields of a type of `src/core/records/`. The compiler reports missing ones. */
export function record<Row>(fields: { [Name in keyof Required<Row>]: Shape }): Shape & { fields: typeof fields } {
  return { fields };
}

export const orNull = (shape: Shape): Shape => ({ orNull: shape });
export const orAbsent = (shape: Shape): Shape => ({ orAbsent: shape });
export const oneOf = (...values: (string | number | null)[]): Shape => ({ oneOf: values });
/** The whole answer of some calls without a result. */
export const nothing: Shape = null;
/** For a field of a type that the back end doesn't send here. */
export const absent: Shape = { orAbsent: false };
/** A list that may be empty. */
export const list = (row: Shape): Shape => ({ each: row });
export const emptyList: Shape = { each: false };
/** A list that must not be empty. */
export const some = (row: Shape): Shape => ({ each: row, rows: true });
/** A page that must contain rows. */
export const page = (row: Shape): Shape => envelope(some(row));
export const emptyPage: Shape = envelope(emptyList);

function envelope(data: Shape): Shape {
  return { fields: { data, current_page: 'int', next_page_url: 'address?', prev_page_url: 'address?' } };
}

const TESTS: Record<Kind, (value: unknown) => boolean> = {
  int: Number.isSafeInteger,
  'int/digits': (value) => ['string', 'number'].includes(typeof value) && /^\d+$/.test(String(value)),
  number: Number.isFinite,
  text: (value) => typeof value === 'string',
  date: (value) => typeof value === 'string' && /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d(\.\d+)?Z$/.test(value),
  address: (value) => typeof value === 'string' && /^https?:\/\/[^\s/]+\/\S+$/.test(value),
  '0/1': (value) => value === 0 || value === 1,
  'true/false': (value) => typeof value === 'boolean',
  flag: (value) => value === 0 || value === 1 || typeof value === 'boolean',
  any: (value) => value !== undefined,
};

/** All differences between `value` and `shape`, including unexpected fields. */
export function differences(value: unknown, shape: Shape, path = 'answer'): string[] {
  const wrong = (wanted: string) => [`${path}: ${JSON.stringify(value)?.slice(0, 80)} instead of ${wanted}`];
  if (typeof shape === 'function') return differences(value, shape(), path);
  if (shape === null || typeof shape === 'boolean') return value === shape ? [] : wrong(String(shape));
  if (typeof shape === 'string') {
    const kind = shape.replace('?', '') as Kind;
    return TESTS[kind](value) || (value === null && shape !== kind) ? [] : wrong(shape);
  }
  if ('oneOf' in shape) return shape.oneOf.some((allowed) => allowed === value) ? [] : wrong(shape.oneOf.join(' or '));
  if ('orNull' in shape) return value === null ? [] : differences(value, shape.orNull, path);
  if ('orAbsent' in shape) return value === undefined ? [] : differences(value, shape.orAbsent, path);
  if ('each' in shape) {
    if (!Array.isArray(value) || (shape.rows && value.length === 0)) return wrong(shape.rows ? 'some rows' : 'a list');
    return value.flatMap((row, index) => differences(row, shape.each, `${path}[${index}]`));
  }
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return wrong('a record');
  const unexpected = Object.keys(value).filter((name) => !(name in shape.fields));
  return [
    ...unexpected.map((name) => `${path}.${name}: not expected`),
    ...Object.entries(shape.fields).flatMap(([name, field]) =>
      differences((value as Record<string, unknown>)[name], field, `${path}.${name}`),
    ),
  ];
}
