/** Loads the module in a window of this size, with 2 pixels per point. */
function sizesIn(width: number, height: number): typeof import('./size') {
  let sizes!: typeof import('./size');
  jest.isolateModules(() => {
    const { Dimensions } = jest.requireActual<typeof import('react-native')>('react-native');
    jest.spyOn(Dimensions, 'get').mockReturnValue({ width, height, scale: 2, fontScale: 1 });
    sizes = jest.requireActual('./size');
  });
  return sizes;
}

const DESIGN = { width: 375, height: 812 };

it.each([
  { size: 300, points: 375 },
  { size: 0, points: 0 },
  { size: 6.9, points: 8.5 }, // 17.25 pixels
  { size: 7, points: 9 }, // 17.5 pixels are rounded up
  { size: -7, points: -8.5 }, // -17.5 pixels too
])('in a window 1.25 times as wide as the design, a size of $size becomes $points points', ({ size, points }) => {
  expect(sizesIn(1.25 * DESIGN.width, 1000).wp(size)).toBe(points);
});

it.each([
  [800, 1180],
  [600, 960],
  [481, 1000],
])('does not enlarge sizes in a window of %i × %i points, which may become narrow', (width, height) => {
  const { wp, hp } = sizesIn(width, height);
  expect({ width: wp(DESIGN.width), height: hp(DESIGN.height) }).toEqual(DESIGN);
});
