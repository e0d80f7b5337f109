import { openable } from './openable';

test.each([
  ['https://example.test/a?b=1#c', 'https://example.test/a?b=1#c'],
  ['HTTP://example.test', 'HTTP://example.test'],
  ['  mailto:ann@example.test ', 'mailto:ann@example.test'],
  ['tel:*144*82#', 'tel:*144*82%23'],
  ['tel:*144*82%23', 'tel:*144*82%23'],
  ['tel:+225 07 01', 'tel:+225%2007%2001'],
])('opens %s', (address, opened) => {
  expect(openable(address)).toBe(opened);
});

test.each([
  'javascript:alert(1)',
  ' JavaScript:alert(1)',
  'file:///etc/hosts',
  'intent://x#Intent;end',
  'vokari://a',
  '//example.test',
  'example.test',
  '',
])('refuses %j', (address) => {
  expect(() => openable(address)).toThrow();
});

test('the in-app browser opens only web pages', () => {
  expect(() => openable('tel:112', ['http:', 'https:'])).toThrow();
});
