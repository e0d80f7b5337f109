import type { TextKey } from '@/i18n/texts';

/** What is wrong with what was typed: the key of its text, or nothing. A field hands it over without blanks around. */
export type Rule = (typed: string) => TextKey | undefined;

/** In the order in which the fields stand. */
export type Rules<Values> = { [Field in keyof Values]?: Rule };

export const rule =
  (isRight: (typed: string) => unknown, says: TextKey): Rule =>
  (typed) =>
    isRight(typed) ? undefined : says;

/** The first thing that is wrong. */
export const allOf =
  (...rules: Rule[]): Rule =>
  (typed) => {
    for (const judge of rules) {
      const fault = judge(typed);
      if (fault) return fault;
    }
  };

const word = /[\w!#$%&'*+/=?^`{|}~\u00c0-\ud7ff-]+/.source;
const letter = /[a-z\d\u00c0-\ud7ff]/.source;
const label = `(?!-)(${letter}|-)*${letter}`;
const address = new RegExp(`^${word}(\\.${word})*@(${label}\\.)+(?!.$)${label}$`, 'i');

/** Well-formed: words and the labels of a domain, each two parted by one dot. Letters of any script count. */
export const isAddress = (typed: string) => address.test(typed) && !/\s/.test(typed);

/** A nickname that is new. */
export const isUsername = (typed: string) => /^[\w-]+$/.test(typed);

/** A host with a dot. Whatever follows it is the site's own affair. */
export const isSite = (typed: string) => /^(https?:\/\/)?[^\s/?#.]+(\.[^\s/?#.]+)+([/?#]\S*)?$/i.test(typed);

/** YYYY-MM-DD, and in the calendar. */
export const isDay = (typed: string) => {
  const day = /^\d{4}-\d\d-\d\d$/.test(typed) && new Date(`${typed}T00:00Z`);
  return !!day && !Number.isNaN(day.valueOf()) && day.toISOString().startsWith(typed);
};

export const isPassword = (typed: string) => typed.length >= 8;

export function faultsOf<Values extends object>(values: Values, rules: Rules<Values>) {
  const faults: Partial<Record<keyof Values, TextKey>> = {};
  for (const field in rules) {
    const fault = rules[field]?.(String(values[field]));
    if (fault) faults[field] = fault;
  }
  return faults;
}
