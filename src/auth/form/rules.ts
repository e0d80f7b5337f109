import { inTurn, isAddress, isPassword, rule } from '@/core/form/rules';

export const requiredRule = rule(Boolean, 'login:error.front');
export const emailRule = inTurn(requiredRule, rule(isAddress, 'login:error.email.default'));
export const newPasswordRule = inTurn(requiredRule, rule(isPassword, 'login:error.short'));
