import { call } from '@/core/api/call';
import type { EmailConfirmationAnswer, LoginAnswer } from '@/core/records/auth';
import type { Language } from '@/i18n/texts';
import { settings } from '@/platform/settings';

export type LoginRequest = { user_email: string; user_password: string; user_ip: string };

const ATTEMPT_MS = 5000;

export const login = (body: LoginRequest) =>
  call<LoginAnswer>('api/login', { method: 'POST', body, open: true, timeoutMs: ATTEMPT_MS });

/** Mails a confirmation code to the address. */
export const sendConfirmationCode = (user_email: string) =>
  call<EmailConfirmationAnswer>('api/email/confirmation', { method: 'POST', body: { user_email }, open: true });

/** For an account that has just signed in: its token is not the session's yet. */
export const saveLanguage = (token: string, user_lang_session: Language) =>
  call('api/user/set-user-settings', {
    method: 'POST',
    body: { user_lang_session },
    headers: { Authorization: `Bearer ${token}` },
    open: true,
  });

/** The phone's public address, as the outside sees it. */
export async function publicAddress(signal: AbortSignal) {
  const response = await fetch(`${settings.outside.ip}/`, { signal });
  if (!response.ok) throw new Error(`The address service answered ${response.status}.`);
  return (await response.text()).trim();
}
