import { fittingSize } from './fittingSize';

it('gives Chinese text the size of twice as many Latin letters', () => {
  const room = { width: 300, height: 300 };
  expect(fittingSize('市'.repeat(300), room)).toBe(fittingSize('m'.repeat(600), room));
  expect(fittingSize('市'.repeat(300), room)).toBeLessThan(fittingSize('m'.repeat(300), room));
});
