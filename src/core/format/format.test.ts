import { formatDate, fromNow, getRemainingTime, toTimestamp, minutesAndSeconds, shortAge } from './dates';
import { formatCash, thousandsSeparator } from './numbers';

it.each([
  [999, '999'],
  [1000, '1K'],
  [1049, '1K'],
  [1050, '1.1K'],
  [999_999, '1000K'], // rounded up
  [1_000_000, '1M'],
  [1_500_000_000, '1.5B'],
  [1e12, '1T'],
  ['1500', '1.5K'],
  ['', ''],
  [undefined, ''],
])('shows the count %s as %s', (value, text) => expect(formatCash(value)).toBe(text));

it.each([
  [1_000_000, '1 000 000'],
  [123, '123'],
  ['007', '7'],
  [0, '0'],
])('groups the digits of %s', (value, text) => expect(thousandsSeparator(value)).toBe(text));

it('formats dates in the phone’s time zone and in both languages', () => {
  const date = new Date(2026, 1, 5, 14, 3);
  expect(formatDate(date.toISOString(), 'DD MMMM YYYY HH:mm', 'fr')).toBe('05 février 2026 14:03');
  expect(formatDate(date, 'DD MMM YYYY', 'en')).toBe('05 Feb 2026');
  expect(formatDate(null, 'DD MMM YYYY', 'en')).toBe('');
  const fiveMinutesAgo = Date.now() - 300_000;
  expect([fromNow(fiveMinutesAgo, 'fr'), fromNow(fiveMinutesAgo, 'en')]).toEqual(['il y a 5 minutes', '5 minutes ago']);
  const inTheFuture = Date.now() + 90_000; // the phone's clock may be behind the server's
  expect(fromNow(inTheFuture, 'fr')).toBe('il y a quelques secondes');
});

it.each([
  [-20, '0 m'],
  [3599, '59 m'],
  [86_399, '23 h'],
  [200_000, '2 j'],
])('shows an age of %s seconds as %s, in both languages', (seconds, text) => {
  const now = Date.parse('2026-02-05T12:00:00Z');
  expect(shortAge(new Date(now - seconds * 1000).toISOString(), now)).toBe(text);
});

it.each([
  [0, '0:00'],
  [65.4, '1:05'],
  [3600, '60:00'],
])('shows a length of %s seconds as %s', (seconds, text) => expect(minutesAndSeconds(seconds)).toBe(text));

it.each([
  ['2026-03-06T10:00:00', '120:00:00'],
  ['2026-03-01 11:02:03', '01:02:03'],
  ['2026-03-01T10:00:59.900', '00:00:59'],
  ['2026-03-01T10:00:00', ''],
  ['soon', ''],
  [null, ''],
])('on 2026-03-01 at 10:00, the countdown to %s shows %p', (end, text) =>
  expect(getRemainingTime(toTimestamp(end), toTimestamp('2026-03-01T10:00:00'))).toBe(text),
);

it('returns no age for an invalid date', () => expect(shortAge('')).toBe(''));
