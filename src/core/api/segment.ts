/** Encodes a value as one path segment, so that it can't change the path or add a query. */
export function segment(value: string | number): string {
  const encoded = encodeURIComponent(value);
  // "." and ".." change the folder even if they are encoded once.
  return /^\.\.?$/.test(encoded) ? encoded.replaceAll('.', '%252E') : encoded;
}

/** Reads an id from outside text, or null if it holds anything but digits. */
export function parseId(text: string | number | null | undefined): number | null {
  const id = /^\d+$/.test(String(text)) ? Number(text) : NaN;
  return Number.isSafeInteger(id) ? id : null;
}
