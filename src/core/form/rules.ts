import type { TextKey } from '@/i18n/texts';

/** What is wrong with what was typed: the key of its text, or nothing. */
export type Rule = (typed: string) => TextKey | undefined;

export type Rules<Values> = { [Field in keyof Values]?: Rule };

const word = /[\w!#$%&'*+/=?^`{|}~\u00c0-\ud7ff-]+/.source;
const label = /(?!-)[a-z\d\u00c0-\ud7ff-]*[a-z\d\u00c0-\ud7ff]/.source;
const address = new RegExp(`^${word}(\\.${word})*@${label}(\\.${label})+$`, 'i');

/** Well-formed: words and the labels of a domain, each two parted by one dot. Letters of any script count. */
const isAddress = (typed: string) => address.test(typed) && !/\s/.test(typed);

export const requiredRule: Rule = (typed) => (typed ? undefined : 'login:error.front');
export const emailRule: Rule = (typed) =>
  requiredRule(typed) ?? (isAddress(typed) ? undefined : 'login:error.email.default');
export const newPasswordRule: Rule = (typed) =>
  requiredRule(typed) ?? (typed.length >= 8 ? undefined : 'login:error.short');

export function faultsOf<Values extends object>(values: Values, rules: Rules<Values>) {
  const faults: Partial<Record<keyof Values, TextKey>> = {};
  for (const field in rules) {
    const fault = rules[field]?.(String(values[field]));
    if (fault) faults[field] = fault;
  }
  return faults;
}
