import { niceBytes } from './niceBytes';

it.each([
  [0, '0 bytes'],
  [1023, '1023 bytes'],
  [1536, '1.5 KB'],
  [10_239, '10.0 KB'],
  [15_000, '15 KB'],
  ['1048576', '1.0 MB'],
])('shows %s bytes as %s', (value, text) => expect(niceBytes(value)).toBe(text));
