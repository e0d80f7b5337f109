import { z } from 'zod';

// An error is the key of its text.

export const requiredRule = z.string().min(1, 'login:error.front');
export const emailRule = requiredRule.pipe(z.email('login:error.email.default'));
export const newPasswordRule = requiredRule.min(8, 'login:error.short');
