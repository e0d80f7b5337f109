import { hp, wp } from './size';

// The window under test is 750 by 1334 points with 2 pixels in each.
it.each([
  { got: wp(375), points: 750 },
  { got: hp(812), points: 1334 },
  { got: wp(0), points: 0 },
  { got: wp(7.1), points: 14 }, // 28.4 pixels
  { got: wp(7.125), points: 14.5 }, // 28.5 pixels: upwards
  { got: wp(-7.125), points: -14 }, // upwards too
])('scales the canvas to whole pixels: $points', ({ got, points }) => {
  expect(got).toBe(points);
});
