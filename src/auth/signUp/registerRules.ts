import { allOf, rule, type Rules } from '@/core/form/rules';
import { emailRule, newPasswordRule, requiredRule } from '../form/rules';
import type { AccountValues } from './accountRequests';

const usernameRule = allOf(
  rule(Boolean, 'profilEdit:usernameRequiredError'),
  rule((typed) => typed.length >= 4, 'profilEdit:nickNameError'),
  rule((typed) => /^\w+$/.test(typed), 'profilEdit:usernameRegexError'),
);

/** The rules of the `Register` form. */
export const registerRules = ({ user_email, user_password }: AccountValues): Rules<AccountValues> => ({
  user_surname: requiredRule,
  user_username: usernameRule,
  user_email: emailRule,
  user_email_confirm: allOf(
    emailRule,
    rule((typed) => typed === user_email, 'register:error.email.different'),
  ),
  user_password: newPasswordRule,
  user_password_confirm: allOf(
    requiredRule,
    rule((typed) => typed === user_password, 'register:error.password.different'),
  ),
});
