import { useState } from 'react';
import type { UseFormSetError } from 'react-hook-form';
import { ApiFailure } from '@/core/api/call';
import { retry } from '@/core/api/retry';
import { useMove } from '@/core/navigation/move';
import type { LoginAnswer } from '@/core/records/auth';
import { useText } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { login, type LoginRequest, sendConfirmationCode } from './api';
import { storeToken } from './storeToken';

export type Credentials = Pick<LoginRequest, 'user_email' | 'user_password'>;

const isAnswered = (failure: unknown) =>
  failure instanceof ApiFailure && (failure.kind === 'status' || failure.kind === 'refused');

export function useEmailSignIn(setFieldError: UseFormSetError<Credentials>) {
  const text = useText();
  const { navigate } = useMove();
  const [isBusy, setBusy] = useState(false);
  const [isRefused, setRefused] = useState(false);

  async function confirmAccount(user_email: string) {
    try {
      await sendConfirmationCode(user_email);
      navigate('ConfirmPassword');
    } catch (failure) {
      if (!(failure instanceof ApiFailure)) throw failure;
      const answer = failure.answer as { message?: string; error?: { user_email?: string } } | undefined;
      if (failure.kind === 'refused') showAlert('Erreur', answer?.message);
      else if (failure.kind === 'status') showAlert('Une erreur est survenue', answer?.error?.user_email);
      else showAlert('Erreur survenue!', failure.message);
    }
  }

  function showRefusal(answer: Partial<LoginAnswer> | undefined) {
    const fields = (['user_email', 'user_password'] as const).filter((field) => answer?.error?.[field]);
    for (const field of fields) setFieldError(field, { message: answer?.error?.[field] });
    if (!fields.length) setRefused(true);
  }

  /** Three attempts at most; the button stays busy until the last one has failed or the screen has gone. */
  async function signUp({ user_email, user_password }: Credentials, user_ip: string) {
    const request = { user_email: user_email.toLowerCase(), user_password, user_ip };
    setBusy(true);
    let token: string | undefined;
    try {
      token = (await retry(() => login(request), { delaysMs: [1000, 1000], unless: isAnswered })).access_token;
    } catch (failure) {
      setBusy(false);
      if (!isAnswered(failure))
        showAlert(text('login:noInternetConnection'), text('login:messageNoInternetConnection'));
      else if ((failure as ApiFailure).status === 403) await confirmAccount(request.user_email);
      else showRefusal((failure as ApiFailure).answer as Partial<LoginAnswer> | undefined);
      return;
    }
    try {
      if (!token) throw new Error('The answer holds no token.');
      await storeToken(token);
    } catch {
      setBusy(false);
      showAlert(text('login:loginFailed'), text('login:pleaseTryAgainAndIfTheProblemPersists'));
    }
  }

  return { signUp, isBusy, isRefused };
}
