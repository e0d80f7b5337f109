/** Removes accents and upper case, and uses plain apostrophes, so that "cote d'i" finds "Côte d’Ivoire". */
export function foldAccents(text: string) {
  // `normalize` is slow on Android, and most texts have no accents.
  const base = /[^\0-\x7f]/.test(text) ? text.normalize('NFD').replace(/[\u0300-\u036f]/g, '') : text;
  return base.replaceAll('’', "'").toLowerCase();
}

/** Returns a filter: whether a text contains all words of the search. The text must have gone through `foldAccents`. */
export function createSearchFilter(typed: string) {
  const words = foldAccents(typed).trim().split(/\s+/);
  return (foldedText: string) => words.every((word) => foldedText.includes(word));
}

/** For searches of people: "@awa" finds the same people as "awa". */
export const withoutAtSign = (typed: string) => typed.trim().replace(/^@/, '');

export const matchesSearch = (text: string, typed: string) => createSearchFilter(typed)(foldAccents(text));
