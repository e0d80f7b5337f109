import type { TextKey } from '@/i18n/texts';
import type { AccountValues } from './accountRequests';
import { isUsername } from './username';

type Rule = {
  text: TextKey;
  /** What is wrong as soon as the field has been left. */
  isWrong: (values: AccountValues) => boolean;
  /** What is wrong only when the form is done. */
  differs?: (values: AccountValues) => boolean;
};

const isAddress = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(text);
const isBlank = (text: string) => text.trim() === '';

// In the order in which they are told, one at a time.
const rules = {
  user_surname: { text: 'register:surnameError', isWrong: (values) => isBlank(values.user_surname) },
  user_username: { text: 'register:usernameError', isWrong: (values) => !isUsername(values.user_username) },
  user_email: { text: 'register:emailError', isWrong: (values) => !isAddress(values.user_email) },
  user_email_confirm: {
    text: 'register:confirmEmailError',
    isWrong: (values) => isBlank(values.user_email_confirm),
    differs: (values) => values.user_email !== values.user_email_confirm.trim(),
  },
  user_password: { text: 'register:passwordError', isWrong: (values) => values.user_password.trim().length < 8 },
  user_password_confirm: {
    text: 'register:confirmPasswordError',
    isWrong: (values) => isBlank(values.user_password_confirm),
    // As they are sent: a blank that only one of them has would lock its owner out.
    differs: (values) => values.user_password !== values.user_password_confirm,
  },
} satisfies Partial<Record<keyof AccountValues, Rule>>;

export type CheckedField = keyof typeof rules;

export type Fault = { field: CheckedField; text: TextKey };

const fields = Object.keys(rules) as CheckedField[];

export function faultOf(field: CheckedField, values: AccountValues): Fault | undefined {
  const { text, isWrong }: Rule = rules[field];
  return isWrong(values) ? { field, text } : undefined;
}

export function firstFault(values: AccountValues): Fault | undefined {
  const field = fields.find((name) => {
    const { isWrong, differs }: Rule = rules[name];
    return isWrong(values) || differs?.(values);
  });
  return field && { field, text: rules[field].text };
}
