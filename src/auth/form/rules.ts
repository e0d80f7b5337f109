import { allOf, isAddress, isPassword, rule } from '@/core/form/rules';

export const requiredRule = rule(Boolean, 'login:error.front');
export const emailRule = allOf(requiredRule, rule(isAddress, 'login:error.email.default'));
export const newPasswordRule = allOf(requiredRule, rule(isPassword, 'login:error.short'));
