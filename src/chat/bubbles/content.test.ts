import { lengthLabel } from './content';

// Numbers above 1000 are milliseconds, all others are seconds.
test.each([
  [65000, '1:05'],
  ['65', '1:05'],
  [1000, '16:40'],
  [1001, '0:01'],
  [7.9, '0:07'],
  [3600000, '60:00'],
  [0, null],
  [null, null],
])('a length of %s is shown as %s', (duration, label) => {
  expect(lengthLabel(duration)).toBe(label);
});
