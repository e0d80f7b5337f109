const LONGEST = 19;

export const isUsername = (text: string) => /^[\w-]+$/.test(text);

const letters = (name: string) => name.replace(/[^a-z]/gi, '');

/** Anne-Marie O'Neil Diallo becomes AnneMarieONeilDiallo, which may be longer than what can be typed. */
export const usernameFrom = (givenName: string, familyName: string) => letters(givenName) + letters(familyName);

/** An edit that brings a sign that is not allowed, or one too many, changes nothing. */
export const editUsername = (typed: string, before: string) =>
  typed === '' || (isUsername(typed) && (typed.length <= LONGEST || typed.length < before.length)) ? typed : before;
