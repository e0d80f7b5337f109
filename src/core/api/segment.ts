/** A value as one segment of a path: whatever it holds, it can't reach another path or add a query. */
export function segment(value: string | number): string {
  const encoded = encodeURIComponent(value);
  // "." and ".." are steps between folders even when encoded once.
  return /^\.\.?$/.test(encoded) ? encoded.replaceAll('.', '%252E') : encoded;
}

/** The id that an outside text holds, or null: only digits count. */
export function idOf(text: string | number | null | undefined): number | null {
  const id = /^\d+$/.test(String(text)) ? Number(text) : NaN;
  return Number.isSafeInteger(id) ? id : null;
}
