import { allOf, isPassword, rule, type Rules } from '@/core/form/rules';
import type { PasswordUpdateRequest } from '../api';

/** Passwords are not trimmed. If the two new passwords differ, that error shows before "too short". */
export const passwordRules = (typed: PasswordUpdateRequest): Rules<PasswordUpdateRequest> => ({
  password: rule(Boolean, 'profilParam:EnterYourCurrentPassword'),
  new_password: allOf(
    rule(Boolean, 'profilParam:EntertheNewPassword'),
    rule(
      (chosen) => isPassword(chosen) || chosen !== typed.new_password_confirmation,
      'profilParam:ThePasswordMustContainAtLeast8Characters',
    ),
  ),
  new_password_confirmation: allOf(
    rule(Boolean, 'profilParam:ConfirmTheNewPassword'),
    rule((repeated) => repeated === typed.new_password, 'profilParam:ThePasswordDoesMotMatch'),
  ),
});
