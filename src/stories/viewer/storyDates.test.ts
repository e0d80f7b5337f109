import { publishedText, viewedText } from './storyDates';

const now = new Date('2026-03-01T00:30');

it.each([
  ['2026-03-01T00:05', "Aujourd'hui à 00:05", 'Today at 00:05'],
  ['2026-02-28T00:01', 'Hier à 00:01', 'Yesterday at 00:01'],
  ['2026-02-27T23:59', '27 février 2026 à 23:59', '27 February 2026 at 23:59'],
])('formats the local time %s of a publication', (localTime, french, english) => {
  const date = new Date(localTime).toISOString();
  expect(publishedText(date, 'fr', now)).toBe(french);
  expect(publishedText(date, 'en', now)).toBe(english);
});

it.each([
  ['2026-03-01T00:05', "Aujourd'hui à 00:05"],
  ['2026-02-28T00:01', 'Hier à 00:01'],
  ['2026-02-27T23:59', '27 févr. 2026 à  23:59'], // two spaces, as in the design
])('formats the local time %s of a view with a short month', (localTime, french) => {
  expect(viewedText(new Date(localTime).toISOString(), 'fr', now)).toBe(french);
});
