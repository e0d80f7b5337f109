const STEPS = [
  [1e12, 'T'],
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

/**
 * Reads a number from an answer of the server, which sends some as strings, especially amounts. NaN if it is missing.
 */
export const parseNumber = (value: unknown) => parseFloat(String(value));

/** Shortens a count of anything, not only of money: 1500 is "1.5K". "" if it isn't a number. */
export function formatCash(count: number | string | null | undefined): string {
  const value = parseNumber(count);
  if (Number.isNaN(value)) return '';
  const step = STEPS.find(([size]) => value >= size);
  if (!step) return String(value);
  const [size, unit] = step;
  const tenths = Math.round(value / (size / 10));
  return tenths / 10 + unit;
}

/** Groups the digits of a number: "1 000 000". */
export function thousandsSeparator(value: number | string, separator?: string): string {
  const digits = String(value).replace(/^0+(?=\d)/, '');
  const groupStarts = /\B(?=(\d{3})+$)/g;
  return digits.replace(groupStarts, () => separator || ' '); // a function, since "$" is special in a text
}
