import { formatCash } from '@/core/format/numbers';

export const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0);

/** The outline of each value's part of a disc around (0, 0), clockwise from the top. A value of 0 has none. */
export function wedgesOf(values: number[], radius: number): (string | null)[] {
  const total = sumOf(values);
  const rim = (value: number) => {
    const angle = (2 * Math.PI * value) / total;
    return `${(radius * Math.sin(angle)).toFixed(2)} ${(-radius * Math.cos(angle)).toFixed(2)}`;
  };
  const arcTo = (value: number) => `A${radius} ${radius} 0 0 1 ${rim(value)}`;

  let end = 0;
  return values.map((value) => {
    if (value <= 0) return null;
    const start = end;
    end += value;
    // In two halves: an arc that ends where it began is not drawn, and 300,000 of 300,001 come that close.
    const arc = `${rim(start)} ${arcTo(start + value / 2)} ${arcTo(end)}`;
    return value === total ? `M${arc} Z` : `M0 0 L${arc} Z`;
  });
}

const [FEWEST_STEPS, MOST_STEPS] = [3, 5];

/** The marks of an axis from 0 to the highest value or a little beyond, in whole steps of 1, 2 or 5, then 10, 20, 50… */
export function ticksOf(values: number[]): { value: number; label: string }[] {
  const highest = Math.max(FEWEST_STEPS, ...values);
  const power = 10 ** Math.max(0, Math.floor(Math.log10(highest / MOST_STEPS)));
  const step = power * ([1, 2, 5].find((factor) => highest <= factor * power * MOST_STEPS) ?? 10);
  const write = highest < 10_000 ? String : formatCash;
  return Array.from({ length: Math.ceil(highest / step) + 1 }, (_, at) => ({
    value: at * step,
    label: write(at * step),
  }));
}
