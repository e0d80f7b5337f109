/** Without case and accents, and with the plain apostrophe: who types "cote d'i" means "Côte d’Ivoire". */
export function foldAccents(text: string) {
  // Android goes through Java for each text that it takes apart, and few have an accent.
  const base = /[^\0-\x7f]/.test(text) ? text.normalize('NFD').replace(/[\u0300-\u036f]/g, '') : text;
  return base.replaceAll('’', "'").toLowerCase();
}

/** Which plain texts hold each word that is typed, as a piece of any of their own. */
export function findsIn(typed: string) {
  const words = foldAccents(typed).trim().split(/\s+/);
  return (plainText: string) => words.every((word) => plainText.includes(word));
}

/** A search for people: "@awa" finds what "awa" does. */
export const withoutAtSign = (typed: string) => typed.trim().replace(/^@/, '');

export const matchesSearch = (text: string, typed: string) => findsIn(typed)(foldAccents(text));
