import { isUsername } from '@/core/form/rules';

const MAX_LENGTH = 19;

const letters = (name: string) => name.replace(/[^a-z]/gi, '');

/** "Anne-Marie O'Neil Diallo" becomes "AnneMarieONeilDiallo". The result may be longer than `MAX_LENGTH`. */
export const usernameFrom = (givenName: string, familyName: string) => letters(givenName) + letters(familyName);

/** Whether the edit has only removed characters: the others are still there, in the same order. */
function hasOnlyRemovals(typed: string, before: string) {
  let matched = 0;
  for (const character of before.split('')) if (character === typed[matched]) matched++;
  return typed.length < before.length && matched === typed.length;
}

/**
 * Ignores an edit that adds an invalid character or makes the username too long. Removing characters is always allowed,
 * so that the user can correct a username that breaks these rules.
 */
export const editUsername = (text: string, before: string) => {
  const typed = text.trim();
  const isTooLong = typed.length > MAX_LENGTH && typed.length >= before.length; // a longer username may get shorter
  const isValid = isUsername(typed) && !isTooLong;
  return isValid || hasOnlyRemovals(typed, before) ? typed : before;
};
