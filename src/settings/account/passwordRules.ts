import type { TextKey } from '@/i18n/texts';
import type { PasswordUpdateRequest } from '../api';

export type PasswordField = keyof PasswordUpdateRequest;

/** The first thing that is wrong with the form. Blanks are part of a password. */
export function passwordFault(typed: PasswordUpdateRequest): [PasswordField, TextKey] | undefined {
  const { password, new_password, new_password_confirmation: again } = typed;
  if (!password) return ['password', 'profilParam:EnterYourCurrentPassword'];
  if (!new_password) return ['new_password', 'profilParam:EntertheNewPassword'];
  if (!again) return ['new_password_confirmation', 'profilParam:ConfirmTheNewPassword'];
  if (again !== new_password) return ['new_password_confirmation', 'profilParam:ThePasswordDoesMotMatch'];
  if (new_password.length < 8) return ['new_password', 'profilParam:ThePasswordMustContainAtLeast8Characters'];
  return undefined;
}
