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

it.each([
  { canvas: 300, points: 375 },
  { canvas: 0, points: 0 },
  { canvas: 6.9, points: 8.5 }, // 17.25 pixels
  { canvas: 7, points: 9 }, // 17.5 pixels are rounded up
  { canvas: -7, points: -8.5 }, // -17.5 pixels too
])('scales $canvas of the design to $points points, in whole pixels', ({ canvas, points }) => {
  expect(sizesIn(468.75, 1000).wp(canvas)).toBe(points);
});

it('does not enlarge sizes on a tablet, whose window may become narrow', () => {
  const { wp, hp } = sizesIn(800, 1180);
  expect([wp(375), hp(812)]).toEqual([375, 812]);
});
