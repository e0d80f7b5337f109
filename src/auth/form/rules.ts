import type { FieldErrors, FieldValues, Resolver } from 'react-hook-form';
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

export function faultsOf<Values extends FieldValues>(values: Values, rules: Rules<Values>) {
  const faults: Partial<Record<keyof Values, TextKey>> = {};
  for (const field in rules) {
    const fault = rules[field]?.(values[field]);
    if (fault) faults[field] = fault;
  }
  return faults;
}

/** For a form whose fields are judged one by one, each perhaps beside another: `resolver: checkedBy(() => rules)`. */
export const checkedBy =
  <Values extends FieldValues>(rules: (values: Values) => Rules<Values>): Resolver<Values> =>
  (values) => {
    const faults = Object.entries(faultsOf(values, rules(values)));
    if (!faults.length) return { values, errors: {} };
    const errors = Object.fromEntries(faults.map(([field, message]) => [field, { type: 'rule', message }]));
    return { values: {}, errors: errors as FieldErrors<Values> };
  };
