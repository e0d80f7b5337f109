import type { ReactNode } from 'react';

export type ChartSlice = {
  name: string;
  /** What the pie is drawn from. */
  population: number;
  /** As the back end has told it; else the slice's part of the pie. */
  percent?: number;
  /** That of its place, unless it has one of its own. */
  color?: string;
  icon?: ReactNode;
};

/** One for each value of a badge family and one for none. Neighbours differ, and all show on both grounds. */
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

/** There may be more countries than that: each further one turns the hue by the golden angle, and is darker or paler. */
const generateColor = (index: number) => `hsl(${Math.round(index * 137.5) % 360}, 55%, ${index % 2 ? 75 : 35}%)`;

export const colorOf = ({ color }: ChartSlice, index: number) => color ?? COLORS[index] ?? generateColor(index);

/** In whole percent. Of nothing there is no share. */
export const shareOf = (part: number, whole: number) => (whole > 0 ? Math.round((part * 100) / whole) : undefined);
