import type { ComponentProps } from 'react';
import type { FormTextInput } from '../ui/FormTextInput';

type Hints = Pick<
  ComponentProps<typeof FormTextInput>,
  | 'keyboardType'
  | 'textContentType'
  | 'autocomplete'
  | 'autoCapitalize'
  | 'autoCorrect'
  | 'multiline'
  | 'returnKeyType'
  | 'submitBehavior'
>;

const asTyped: Hints = { autoCapitalize: 'none', autoCorrect: false };

/** What the keyboard, the password manager and the mailbox are told, so that they offer the right thing. */
export const fieldKinds = {
  plain: {},
  lines: { multiline: true, returnKeyType: 'default', submitBehavior: 'newline' },
  email: { ...asTyped, keyboardType: 'email-address', textContentType: 'emailAddress', autocomplete: 'email' },
  password: { ...asTyped, textContentType: 'password', autocomplete: 'current-password' },
  newPassword: { ...asTyped, textContentType: 'newPassword', autocomplete: 'new-password' },
  code: { ...asTyped, keyboardType: 'number-pad', textContentType: 'oneTimeCode', autocomplete: 'one-time-code' },
  givenName: { autoCapitalize: 'words', textContentType: 'givenName', autocomplete: 'given-name' },
  familyName: { autoCapitalize: 'words', textContentType: 'familyName', autocomplete: 'family-name' },
  username: { ...asTyped, textContentType: 'username', autocomplete: 'username' },
  phone: { keyboardType: 'phone-pad', textContentType: 'telephoneNumber', autocomplete: 'tel-national' },
  site: { ...asTyped, keyboardType: 'url' },
  day: { keyboardType: 'numbers-and-punctuation' },
  city: { autoCapitalize: 'words', textContentType: 'addressCity' },
} satisfies Record<string, Hints>;

export type FieldKind = keyof typeof fieldKinds;
