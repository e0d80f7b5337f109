import { ticksOf, wedgesOf } from './geometry';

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

test.each([
  ['zeros have no slice', [0, 0], [null, null]],
  ['a single value is a full circle', [0, 5], [null, 'M0,-10 0,10 0,-10']],
  ['slices are drawn clockwise from the top', [1, 1], ['M0,0 0,-10 10,0 0,10', 'M0,0 0,10 -10,0 0,-10']],
  ['a slice of nearly 100% is still drawn', [300_000, 1], ['M0,0 0,-10 0,10 0,-10', 'M0,0 0,-10 0,-10 0,-10']],
])('%s', (_, values, corners) => {
  /** The points of an SVG path without the radii of its arcs, as whole numbers. */
  const cornersOf = (path: string) =>
    [...path.matchAll(/(\S+?) (\S+) (?=[ALZ])/g)].map(
      ([, x, y]) => `${parseInt(x!.replace(/[ML]/, '')) || 0},${parseInt(y!) || 0}`,
    );
  expect(wedgesOf(values, 10).map((path) => path && `M${cornersOf(path).join(' ')}`)).toEqual(corners);
});
