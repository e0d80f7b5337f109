import { isAddress } from './rules';

it.each(['a@b.co', "Awa.O'Neil+x@mail.vo-kari.example", 'zoé@café.fr'])('takes %s for an address', (typed) =>
  expect(isAddress(typed)).toBe(true),
);

it.each([
  'a@b..c,',
  'a@b.c,',
  'a@b',
  'a@b.c',
  'a@b.-c',
  'a..b@c.de',
  '.a@c.de',
  'a@-b.co',
  'a@b.co ',
  'a@b@c.de',
  'a,b@c.de',
])('takes "%s" for none', (typed) => expect(isAddress(typed)).toBe(false));
