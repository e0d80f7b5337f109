import type { ReactNode } from 'react';

export type ChartSlice = {
  name: string;
  /** The size of the slice. */
  population: number;
  /** The server's percentage. By default it is calculated from `population`. */
  percent?: number;
  /** By default the colour depends on the slice's position. */
  color?: string;
  icon?: ReactNode;
};

/**
 * Enough for all badges of a family and "no badge". Neighbouring colours differ, and all are visible in both themes.
 */
const COLORS = [
  '#1F8FB5',
  '#F28E2B',
  '#8E63CE',
  '#4CA546',
  '#E15759',
  '#E3B505',
  '#3F6BE0',
  '#E377C2',
  '#9C755F',
  '#2EC4B6',
  '#B5367A',
  '#9BB53C',
  '#8A939B',
];

/** For more slices, such as countries. Steps of the golden angle (137.5°) keep the hues apart. */
const generateColor = (index: number) => `hsl(${Math.round(index * 137.5) % 360}, 55%, ${index % 2 ? 75 : 35}%)`;

export const colorOf = ({ color }: ChartSlice, index: number) => color ?? COLORS[index] ?? generateColor(index);

/** Rounded to whole percent. Undefined if `whole` is 0. */
export const shareOf = (part: number, whole: number) => (whole > 0 ? Math.round((part * 100) / whole) : undefined);
