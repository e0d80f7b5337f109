/*
 * Checks axis scales by their labels, and pie slices by the rounded points in their paths.
 */
import { ticksOf, wedgesOf } from './geometry';

// For 26, steps of 5 only reach 25 with five steps, so the step becomes 10 and the scale ends at
// 30.
test.each([
  [[0, 0], '0 1 2 3'],
  [[3], '0 1 2 3'],
  [[2, 7], '0 2 4 6 8'],
  [[26], '0 10 20 30'],
  [[1400], '0 500 1000 1500'],
  [[12_000], '0 5K 10K 15K'],
  [[3, 300_000], '0 100K 200K 300K'],
  [[300_001], '0 100K 200K 300K 400K'],
])('the scale for %j has the labels %s', (values, labels) => {
  expect(ticksOf(values).map(({ label }) => label)).toEqual(labels.split(' '));
});

/** The points of a slice, as "x,y" in whole numbers. Every slice is drawn with two arcs. */
function pointsOf(path: string) {
  // Radii and flags of the arcs have to go first, or they would be read as points. The pattern
  // only fits radius 10, which the slice test uses.
  const withoutRadii = path.replace(/A10 10 0 0 1 /g, '');
  const points = withoutRadii.matchAll(/(-?[\d.]+) (-?[\d.]+)/g);
  return [...points].map(([, x, y]) => `${Math.round(Number(x))},${Math.round(Number(y))}`);
}

/**
 * In SVG y grows downwards, so the top is negative.
 */
const [center, top, right, bottom, left] = ['0,0', '0,-10', '10,0', '0,10', '-10,0'];

test.each([
  { rule: 'zeros have no slice', values: [0, 0], slices: [null, null] },
  { rule: 'a single value is a full circle', values: [0, 5], slices: [null, [top, bottom, top]] },
  {
    rule: 'slices are drawn clockwise from the top',
    values: [1, 1],
    slices: [
      [center, top, right, bottom],
      [center, bottom, left, top],
    ],
  },
  {
    rule: 'a slice of nearly 100% is drawn, although it ends where it starts',
    values: [300_000, 1],
    slices: [
      [center, top, bottom, top],
      [center, top, top, top],
    ],
  },
])('$rule', ({ values, slices }) => {
  expect(wedgesOf(values, 10).map((path) => path && pointsOf(path))).toEqual(slices);
});
