import { pageAfterSwipe, INITIAL_ZOOM, zoomAround } from './zoom';

// Fitted into the page, the picture has 400 by 200 points.
const fit = { picture: { width: 1000, height: 500 }, page: { width: 400, height: 800 } };

test.each([
  ['keeps the point under the fingers in place', INITIAL_ZOOM, 2, { x: 300, y: 400 }, { scale: 2, x: -100, y: 0 }],
  ['centres a picture that is lower than the page', INITIAL_ZOOM, 3, { x: 200, y: 480 }, { scale: 3, x: 0, y: 0 }],
  ['stops at the largest scale', INITIAL_ZOOM, 50, { x: 200, y: 400 }, { scale: 4, x: 0, y: 0 }],
  ['out leaves no gap at an edge', { scale: 4, x: 600, y: 0 }, 2, { x: 400, y: 400 }, { scale: 2, x: 200, y: 0 }],
  ['out stops at the whole picture', { scale: 2, x: 150, y: 0 }, 0.3, { x: 10, y: 10 }, INITIAL_ZOOM],
])('zooming %s', (_, zoom, scale, point, expected) => {
  const { x, y, ...rest } = zoomAround(zoom, scale, point, fit);
  expect({ ...rest, x: x + 0, y: y + 0 }).toEqual(expected); // -0 is 0
});

test.each([
  [1.3, 0, 1],
  [1.6, 0, 2],
  [1.1, -900, 2],
  [1.8, 900, 1],
  [1, -900, 1], // the swipe has moved an enlarged picture, not the pages
])('a swipe that ends at position %s with velocity %s shows page %s', (position, velocity, page) =>
  expect(pageAfterSwipe(position, velocity)).toBe(page),
);
