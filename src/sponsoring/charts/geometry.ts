import { formatCash } from '@/core/format/numbers';

export const sumOf = (values: number[]) => values.reduce((sum, value) => sum + value, 0);

/** The SVG path of each value's slice in a circle around (0, 0), clockwise from the top. Null for 0. */
export function wedgesOf(values: number[], radius: number): (string | null)[] {
  const total = sumOf(values);
  const pointOnCircle = (value: number) => {
    const angle = (2 * Math.PI * value) / total;
    return `${(radius * Math.sin(angle)).toFixed(2)} ${(-radius * Math.cos(angle)).toFixed(2)}`;
  };
  const arcTo = (value: number) => `A${radius} ${radius} 0 0 1 ${pointOnCircle(value)}`;

  let end = 0;
  return values.map((value) => {
    if (value <= 0) return null;
    const start = end;
    end += value;
    // Two arcs, since SVG doesn't draw an arc that ends where it starts. By rounding that also happens to 300,000 of
    // 300,001.
    const arc = `${pointOnCircle(start)} ${arcTo(start + value / 2)} ${arcTo(end)}`;
    return value === total ? `M${arc} Z` : `M0 0 L${arc} Z`;
  });
}

const [MIN_STEPS, MAX_STEPS] = [3, 5];

/** The ticks of an axis from 0 to at least the highest value, in steps of 1, 2, 5, 10, 20, 50… */
export function ticksOf(values: number[]): { value: number; label: string }[] {
  const highest = Math.max(MIN_STEPS, ...values);
  // The smallest of these steps with which `MAX_STEPS` steps reach the highest value.
  const power = 10 ** Math.max(0, Math.floor(Math.log10(highest / MAX_STEPS)));
  const step = power * ([1, 2, 5].find((factor) => highest <= factor * power * MAX_STEPS) ?? 10);
  const format = highest < 10_000 ? String : formatCash;
  return Array.from({ length: Math.ceil(highest / step) + 1 }, (_, index) => ({
    value: index * step,
    label: format(index * step),
  }));
}
