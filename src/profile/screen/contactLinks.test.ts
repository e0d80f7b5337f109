import { openable } from '@/platform/openable';
import { mailAddress, siteAddress } from './contactLinks';

test.each([
  ['example.org/rokia', 'https://example.org/rokia'],
  [' HTTP://example.org', 'HTTP://example.org'],
  ['example.org:8080', 'https://example.org:8080'],
  ['javascript:alert(1)', 'https://javascript:alert(1)'],
])('the web site "%s" opens as a web page', (typed, address) => {
  expect(openable(siteAddress(typed), ['http:', 'https:'])).toBe(address);
});

test('an e-mail address cannot add further recipients', () => {
  expect(mailAddress('a+b@example.org?bcc=c@example.org')).toBe('mailto:a%2Bb@example.org%3Fbcc%3Dc@example.org');
});
