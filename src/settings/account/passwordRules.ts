import { allOf, isPassword, rule, type Rules } from '@/core/form/rules';
import type { PasswordUpdateRequest } from '../api';

/** Passwords are not trimmed. */
export function passwordRules(typed: PasswordUpdateRequest): Rules<PasswordUpdateRequest> {
  const isRepeated = typed.new_password === typed.new_password_confirmation;
  return {
    password: rule(Boolean, 'profilParam:EnterYourCurrentPassword'),
    new_password: allOf(
      rule(Boolean, 'profilParam:EntertheNewPassword'),
      // Only for a repeated password: if the two differ, that error shows first.
      rule((chosen) => !isRepeated || isPassword(chosen), 'profilParam:ThePasswordMustContainAtLeast8Characters'),
    ),
    new_password_confirmation: allOf(
      rule(Boolean, 'profilParam:ConfirmTheNewPassword'),
      rule(() => isRepeated, 'profilParam:ThePasswordDoesMotMatch'),
    ),
  };
}
