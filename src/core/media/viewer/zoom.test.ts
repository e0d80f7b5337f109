import { pageAfter, WHOLE, zoomedAt } from './zoom';

// Fitted, it is 400 by 200 points.
const fit = { picture: { width: 1000, height: 500 }, page: { width: 400, height: 800 } };

test.each([
  ['keeps what is under the fingers there', WHOLE, 2, { x: 300, y: 400 }, { scale: 2, x: -100, y: 0 }],
  ['keeps a picture lower than the page in its middle', WHOLE, 3, { x: 200, y: 480 }, { scale: 3, x: 0, y: 0 }],
  ['has an end', WHOLE, 50, { x: 200, y: 400 }, { scale: 4, x: 0, y: 0 }],
  ['leaves no gap at an edge', { scale: 4, x: 600, y: 0 }, 2, { x: 400, y: 400 }, { scale: 2, x: 200, y: 0 }],
  ['goes back to the whole picture at most', { scale: 2, x: 150, y: 0 }, 0.3, { x: 10, y: 10 }, WHOLE],
])('zooming %s', (_, zoom, scale, point, expected) => {
  const { x, y, ...rest } = zoomedAt(zoom, scale, point, fit);
  expect({ ...rest, x: x + 0, y: y + 0 }).toEqual(expected); // -0 is 0
});

test.each([
  [1.3, 0, 1],
  [1.6, 0, 2],
  [1.1, -900, 2],
  [1.8, 900, 1],
  [1, -900, 1], // the flick has moved an enlarged picture, not the pages
])('let go at %s with a speed of %s, the pages rest on %s', (position, velocity, page) =>
  expect(pageAfter(position, velocity)).toBe(page),
);
