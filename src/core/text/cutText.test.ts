import { cutText } from './cutText';

it.each([
  ['Bonjour', 'Bonj'],
  ['ab\ncd', 'ab\nc'],
  ['👍', '👍'],
  ['abc👍', 'abc'],
  ['a👍🏾', 'a'],
  ['🇨🇮🇫🇷', '🇨🇮'],
  ['a👨‍👩‍👧', 'a'],
])('%j is cut to %j', (text, expected) => expect(cutText(text, 4)).toBe(expected));
