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

it('does not enlarge sizes on a tablet, whose window may become narrow', () => {
  const { wp, hp } = sizesIn(800, 1180);
  expect({ width: wp(DESIGN.width), height: hp(DESIGN.height) }).toEqual(DESIGN);
});
