import { isUsername } from '@/core/form/rules';

const LONGEST = 19;

const letters = (name: string) => name.replace(/[^a-z]/gi, '');

/** Anne-Marie O'Neil Diallo becomes AnneMarieONeilDiallo, which may be longer than what can be typed. */
export const usernameFrom = (givenName: string, familyName: string) => letters(givenName) + letters(familyName);

/** Only taken away from, here and there. */
function isShortened(typed: string, before: string) {
  let found = 0;
  for (const sign of before.split('')) if (sign === typed[found]) found++;
  return typed.length < before.length && found === typed.length;
}

/** An edit that brings a sign that is not allowed, or one too many, changes nothing. What has them can be mended. */
export const editUsername = (text: string, before: string) => {
  const typed = text.trim();
  const isRight = isUsername(typed) && (typed.length <= LONGEST || typed.length < before.length);
  return isRight || isShortened(typed, before) ? typed : before;
};
