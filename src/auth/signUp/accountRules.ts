import { isEmailAddress, isPassword, isUsername, rule, type Rules } from '@/core/form/rules';
import type { AccountValues } from './accountRequests';

/** The rules of the `CreateAccount` form. Passwords are sent untrimmed, so `FormField` doesn't trim them. */
export const accountRules = ({ user_email, user_password }: AccountValues): Rules<AccountValues> => ({
  user_surname: rule(Boolean, 'register:surnameError'),
  user_username: rule(isUsername, 'register:usernameError'),
  user_email: rule(isEmailAddress, 'register:emailError'),
  user_email_confirm: rule(
    // Both addresses are sent in lower case.
    (typed) => typed && typed.toLowerCase() === user_email.toLowerCase(),
    'register:confirmEmailError',
  ),
  user_password: rule((typed) => isPassword(typed.trim()), 'register:passwordError'),
  user_password_confirm: rule((typed) => typed && typed === user_password, 'register:confirmPasswordError'),
});
