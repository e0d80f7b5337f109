import { allOf, isEmailAddress, isPassword, rule } from '@/core/form/rules';

export const requiredRule = rule(Boolean, 'login:error.front');
export const emailRule = allOf(requiredRule, rule(isEmailAddress, 'login:error.email.default'));
export const newPasswordRule = allOf(requiredRule, rule(isPassword, 'login:error.short'));
