import type { TextKey } from '@/i18n/texts';
import { emailRule, newPasswordRule, requiredRule, type Rule, type Rules } from '@/core/form/rules';
import type { AccountValues } from './accountRequests';

const usernameRule: Rule = (typed) => {
  const name = typed.trim().toLowerCase();
  if (!name) return 'profilEdit:usernameRequiredError';
  if (name.length < 4) return 'profilEdit:nickNameError';
  return /^[a-z0-9_]+$/.test(name) ? undefined : 'profilEdit:usernameRegexError';
};

const repeats =
  (first: string, rule: Rule, error: TextKey): Rule =>
  (typed) =>
    rule(typed) ?? (typed === first ? undefined : error);

/** A rule for each field that has one. The values are sent as they were typed. */
export const registerRules = ({ user_email, user_password }: AccountValues): Rules<AccountValues> => ({
  user_surname: requiredRule,
  user_username: usernameRule,
  user_email: emailRule,
  user_email_confirm: repeats(user_email, emailRule, 'register:error.email.different'),
  user_password: newPasswordRule,
  user_password_confirm: repeats(user_password, requiredRule, 'register:error.password.different'),
});
