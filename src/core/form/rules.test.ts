import { emailRule } from './rules';

it.each(['a@b.co', "Awa.O'Neil+x@mail.vo-kari.example", 'zoé@café.fr'])('takes %s for an address', (typed) =>
  expect(emailRule(typed)).toBeUndefined(),
);

it.each(['a@b..c,', 'a@b.c,', 'a@b', 'a..b@c.de', '.a@c.de', 'a@-b.co', 'a@b.co ', 'a@b@c.de', 'a,b@c.de'])(
  'takes "%s" for none',
  (typed) => expect(emailRule(typed)).toBe('login:error.email.default'),
);
