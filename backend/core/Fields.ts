/** A file part of a form. */
export interface Upload {
  filename: string;
  mime: string;
  content: Buffer;
}

const UNSET = new Set(['', 'null', 'undefined']);

/**
 * The fields of a request, from JSON, a form or the query. A missing or empty value counts as unset, and so do the
 * texts `null` and `undefined`. Only `asSent` returns the original text.
 */
export class Fields {
  /** The values of each field as a list, even if there is only one. */
  private readonly values = new Map<string, unknown[]>();
  /** The original object of a request with JSON. */
  private source: Record<string, unknown> = {};

  static of(source: unknown): Fields {
    const fields = new Fields();
    if (source !== null && typeof source === 'object' && !Array.isArray(source)) {
      fields.source = { ...source };
      for (const [name, value] of Object.entries(source)) {
        for (const item of Array.isArray(value) ? value : [value]) fields.add(name, item);
        if (Array.isArray(value) && value.length === 0) fields.values.set(name, []); // so that `has` finds it
      }
    }
    return fields;
  }

  /** A field that is sent several times, or whose name ends in `[]`, is a list. */
  add(name: string, value: unknown): void {
    const key = name.endsWith('[]') ? name.slice(0, -2) : name;
    this.values.set(key, [...(this.values.get(key) ?? []), value]);
  }

  /** Whether the request contains the field. */
  has(name: string): boolean {
    return this.values.has(name);
  }

  /** The original value of a JSON field, such as an object or a list. */
  json(name: string): unknown {
    return this.source[name];
  }

  text(name: string): string | null {
    return this.texts(name)[0] ?? null;
  }

  texts(name: string): string[] {
    return (this.values.get(name) ?? []).map(toText).filter((text) => !UNSET.has(text.trim()));
  }

  /** The original text, even if it is `null`. Empty if the field is missing. */
  asSent(name: string): string {
    const value = this.values.get(name)?.[0];
    return value === null ? 'null' : toText(value);
  }

  int(name: string): number | null {
    return this.ints(name)[0] ?? null;
  }

  ints(name: string): number[] {
    return this.texts(name).map(Number).filter(Number.isSafeInteger);
  }

  /** A number with decimals. */
  number(name: string): number | null {
    const text = this.text(name);
    return text !== null && Number.isFinite(Number(text)) ? Number(text) : null;
  }

  /** 1 for `1` and true, else 0. */
  flag(name: string): 0 | 1 {
    return ['1', 'true'].includes(this.text(name) ?? '') ? 1 : 0;
  }

  file(name: string): Upload | null {
    return this.values.get(name)?.find(isUpload) ?? null;
  }

  /**
   * Groups numbered fields by their number, in order, and removes the number from their names:
   * `numbered('attachment')` gives `attachment_1`, `attachment_type_1` as `attachment`, `attachment_type`;
   * `numbered('opt_', { separator: '' })` gives `opt_libelle1` as `opt_libelle`.
   */
  numbered(prefix = '', { separator = '_' } = {}): { place: number; fields: Fields }[] {
    const numberedName = new RegExp(`^(${prefix}.*?)${separator}(\\d{1,3})$`);
    const groups = new Map<number, Fields>();
    for (const [name, values] of this.values) {
      const [, nameWithoutNumber, digits] = numberedName.exec(name) ?? [];
      if (!nameWithoutNumber) continue;
      const place = Number(digits);
      const fields = groups.get(place) ?? new Fields();
      fields.values.set(nameWithoutNumber, values);
      groups.set(place, fields);
    }
    return [...groups].sort(([a], [b]) => a - b).map(([place, fields]) => ({ place, fields }));
  }
}

function toText(value: unknown): string {
  return typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : '';
}

function isUpload(value: unknown): value is Upload {
  return typeof value === 'object' && value !== null && 'content' in value && Buffer.isBuffer(value.content);
}
