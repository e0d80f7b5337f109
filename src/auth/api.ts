import { isAborted, isUnauthorized, isOutcomeUnknown, waitsForCode } from '@/core/api/ApiFailure';
import { call, type CallOptions } from '@/core/api/call';
import { callOutside } from '@/core/api/callOutside';
import { validRows } from '@/core/api/checks';
import { sendIdempotent } from '@/core/api/exactlyOnce';
import { segment } from '@/core/api/segment';
import type {
  EmailConfirmationAnswer,
  LoginAnswer,
  PasswordCodeAnswer,
  SignupCountriesAnswer,
} from '@/core/records/auth';
import type { Language } from '@/i18n/texts';
import { perSession } from '@/core/session/perSession';
import { settings } from '@/platform/settings';
import type { CreateAccountRequest, StoreUserRequest } from './signUp/accountRequests';
import type { Identity } from './signIn/providers';

export type LoginRequest = { user_email: string; user_password: string; user_ip: string };

/** Its token is all that counts of the answer. The first request of a slow line takes many seconds before it leaves. */
const signingIn = { timeoutMs: 15_000, withoutSuccessFlag: true };

// Nobody is signed in yet: every call is open.
const get = <Answer>(path: string, signal: AbortSignal) => call<Answer>(path, { signal, anonymous: true });
const post = <Answer>(path: string, body: object, signal?: AbortSignal, options?: CallOptions) =>
  call<Answer>(path, { method: 'POST', body, signal, anonymous: true, ...options });

export const login = (request: LoginRequest, signal?: AbortSignal) =>
  post<LoginAnswer>('api/login', request, signal, signingIn);

const tryOut = ({ user_email, user_password }: Omit<LoginRequest, 'user_ip'>, signal?: AbortSignal) =>
  login({ user_email: user_email.toLowerCase(), user_password, user_ip: settings.PLACEHOLDER_IP }, signal);

/** Whether these open an account whose address waits to be confirmed. */
export const isUnconfirmed = (credentials: Omit<LoginRequest, 'user_ip'>, signal: AbortSignal) =>
  tryOut(credentials, signal).then(() => false, waitsForCode);

export const socialLogin = (request: Identity & { user_ip: string }, signal: AbortSignal) =>
  post<LoginAnswer>('api/social-login', request, signal, signingIn);

/** For an account that has just signed in: its token is not the session's yet. */
export const changeUserLangage = (token: string, user_lang_session: Language) =>
  call('api/user/set-user-settings', {
    method: 'POST',
    body: { user_lang_session },
    headers: { Authorization: `Bearer ${token}` },
    anonymous: true,
  });

export async function signupCountries(signal: AbortSignal) {
  const { countries } = await call<SignupCountriesAnswer>('api/get-countries', {
    signal,
    anonymous: true,
    withoutSuccessFlag: true,
  });
  return validRows(
    countries,
    (country) => typeof country.Commo_Name === 'string' && typeof country.French_Name === 'string',
  );
}

// Of these two only the status counts. That the account is there shows when its code is mailed.
export const createAccount = (request: CreateAccountRequest, signal: AbortSignal) =>
  post('api/create-account', request, signal, { withoutSuccessFlag: true });

export const storeUser = (request: StoreUserRequest, signal: AbortSignal) =>
  post('api/store-user', request, signal, { withoutSuccessFlag: true });

/** Mails a code that confirms the address. */
export const sendConfirmationCode = (email: string, signal: AbortSignal) =>
  post<EmailConfirmationAnswer>('api/email/confirmation', { user_email: email.toLowerCase() }, signal);

export const confirmAddress = (code: string, signal: AbortSignal) => get(`api/email/${segment(code)}`, signal);

/** Mails a code that allows a new password. */
export const sendPasswordCode = (email: string, signal: AbortSignal) =>
  post('api/user/reset-password', { user_email: email.toLowerCase() }, signal);

export const checkPasswordCode = (code: string, signal: AbortSignal) =>
  get<PasswordCodeAnswer>(`api/password/${segment(code)}`, signal);

/** Whether this password opens the account. */
const signsIn = (user_email: string, user_password: string, signal?: AbortSignal) =>
  tryOut({ user_email, user_password }, signal).then(
    () => true,
    (failure: unknown) => waitsForCode(failure) || (!isUnauthorized(failure) && Promise.reject(failure)),
  );

const earlierTry = perSession(() => ({ isUnsure: false }));

/**
 * Sets a password by `send`. Where nobody knows what came of that, it is tried whether the new one opens the account; so
 * it is when the next try is refused, since the old password, or the code, may be used up. No other refusal asks for it.
 */
export async function setPassword(
  send: () => Promise<unknown>,
  { user_email, user_password }: Omit<LoginRequest, 'user_ip'>,
  signal?: AbortSignal,
) {
  const earlier = earlierTry();
  try {
    await sendIdempotent(send, () => signsIn(user_email, user_password, signal), {
      signal,
      checkOnRefusal: earlier.isUnsure,
    });
    earlier.isUnsure = false;
  } catch (failure) {
    earlier.isUnsure ||= isOutcomeUnknown(failure) || isAborted(failure);
    throw failure;
  }
}

export function resetPassword(email: string, user_code: string, user_password: string, signal: AbortSignal) {
  const user_email = email.toLowerCase();
  const send = () => post('api/password/update', { user_email, user_code, user_password }, signal);
  return setPassword(send, { user_email, user_password }, signal);
}

/** The phone's public address, as the outside sees it. */
export async function getUserIP(signal: AbortSignal) {
  const address = (await callOutside(`${settings.outside.ip}/`, { signal, anonymous: true })).trim();
  // A network that wants a login first answers with its own page.
  if (!/^[\da-f.:]{3,45}$/i.test(address)) throw new Error('The address service answered something else.');
  return address;
}
