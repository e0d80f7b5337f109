/*
 * Checks colours past the fixed list: indexes 13 to 59 are generated.
 */
import { colorOf } from './slices';

test('sixty countries have sixty different colours', () => {
  const colors = Array.from({ length: 60 }, (_, index) => colorOf({ name: '', population: 1 }, index));
  expect(new Set(colors).size).toBe(60);
});
