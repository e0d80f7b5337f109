import type { TextKey } from '@/i18n/texts';

/** Validates a trimmed text. Returns the text key of the error, or undefined if the text is valid. */
export type Rule = (typed: string) => TextKey | undefined;

/** The rules must be in the order of the fields on the screen, since submitting focuses the first invalid field. */
export type Rules<Values> = { [Field in keyof Values]?: Rule };

export const rule =
  (isValid: (typed: string) => unknown, error: TextKey): Rule =>
  (typed) =>
    isValid(typed) ? undefined : error;

/** Combines rules. The error is that of the first rule that fails. */
export const allOf =
  (...rules: Rule[]): Rule =>
  (typed) => {
    for (const check of rules) {
      const error = check(typed);
      if (error) return error;
    }
  };

const word = /[\w!#$%&'*+/=?^`{|}~\u00c0-\ud7ff-]+/.source;
const letter = /[a-z\d\u00c0-\ud7ff]/.source;
const label = `(?!-)(${letter}|-)*${letter}`;
const address = new RegExp(`^${word}(\\.${word})*@(${label}\\.)+(?!.$)${label}$`, 'i');

/** Whether the text is a well-formed email address. Letters of all scripts are allowed. */
export const isEmailAddress = (typed: string) => address.test(typed) && !/\s/.test(typed);

/** For new usernames. Existing ones may contain other characters. */
export const isUsername = (typed: string) => /^[\w-]+$/.test(typed);

/** A web address: a host name with a dot, and any path. `https://` is optional. */
export const isWebAddress = (typed: string) => /^(https?:\/\/)?[^\s/?#.]+(\.[^\s/?#.]+)+([/?#]\S*)?$/i.test(typed);

/** An existing date in the form YYYY-MM-DD. */
export const isDate = (typed: string) => {
  const day = /^\d{4}-\d\d-\d\d$/.test(typed) && new Date(`${typed}T00:00Z`);
  return !!day && !Number.isNaN(day.valueOf()) && day.toISOString().startsWith(typed);
};

export const isPassword = (typed: string) => typed.length >= 8;

export function validationErrors<Values extends object>(values: Values, rules: Rules<Values>) {
  const errors: Partial<Record<keyof Values, TextKey>> = {};
  for (const field in rules) {
    const error = rules[field]?.(String(values[field]));
    if (error) errors[field] = error;
  }
  return errors;
}
