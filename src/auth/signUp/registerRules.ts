import { z } from 'zod';
import { emailRule, newPasswordRule, requiredRule } from '../form/rules';
import type { AccountValues } from './accountRequests';

const usernameRule = z
  .string()
  .toLowerCase()
  .trim()
  .min(1, 'profilEdit:usernameRequiredError')
  .min(4, 'profilEdit:nickNameError')
  .regex(/^[a-z0-9_]+$/, 'profilEdit:usernameRegexError');

const same = (text: string, error: string) => z.literal(text, { error });

/** A rule for each field that has one. The values are sent as they were typed. */
export const registerRules = z.custom<AccountValues>().superRefine((values, context) => {
  const rules = z.object({
    user_surname: requiredRule,
    user_username: usernameRule,
    user_email: emailRule,
    user_email_confirm: emailRule.pipe(same(values.user_email, 'register:error.email.different')),
    user_password: newPasswordRule,
    user_password_confirm: requiredRule.pipe(same(values.user_password, 'register:error.password.different')),
  });
  for (const { path, message } of rules.safeParse(values).error?.issues ?? []) {
    context.addIssue({ code: 'custom', path, message });
  }
});
