import { publishedText, viewedText } from './storyDates';

const now = new Date(2026, 2, 1, 0, 30);
const at = (...time: [number, number, number, number, number]) => new Date(...time).toISOString();

it.each([
  [at(2026, 2, 1, 0, 5), "Aujourd'hui à 00:05", 'Today at 00:05', "Aujourd'hui à 00:05"],
  [at(2026, 1, 28, 0, 1), 'Hier à 00:01', 'Yesterday at 00:01', 'Hier à 00:01'],
  [at(2026, 1, 27, 23, 59), '27 février 2026 à 23:59', '27 February 2026 at 23:59', '27 févr. 2026 à  23:59'],
])('formats %s', (date, french, english, viewed) => {
  expect(publishedText(date, 'fr', now)).toBe(french);
  expect(publishedText(date, 'en', now)).toBe(english);
  expect(viewedText(date, 'fr', now)).toBe(viewed);
});
