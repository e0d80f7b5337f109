import { colorOf } from './slices';

test('each of sixty countries has a colour of its own', () => {
  const colors = Array.from({ length: 60 }, (_, index) => colorOf({ name: '', population: 1 }, index));
  expect(new Set(colors).size).toBe(60);
});
