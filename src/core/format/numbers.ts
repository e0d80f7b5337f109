const STEPS = [
  [1e12, 'T'],
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

/** A number of an answer: the back end writes some as texts, above all sums. NaN for one that is missing. */
export const parseNumber = (told: unknown) => parseFloat(String(told));

/** The short form of a count: 1500 is 1.5K. No text for what is no number. */
export function formatCash(count: number | string | null | undefined): string {
  const value = parseNumber(count);
  if (Number.isNaN(value)) return '';
  const step = STEPS.find(([size]) => value >= size);
  return step ? Math.round(value / (step[0] / 10)) / 10 + step[1] : String(value);
}

/** All digits, in groups of three: 1 000 000. */
export function thousandsSeparator(value: number | string, separator?: string): string {
  const digits = String(value).replace(/^0+(?=\d)/, '');
  return digits.replace(/\B(?=(\d{3})+$)/g, () => separator || ' ');
}
