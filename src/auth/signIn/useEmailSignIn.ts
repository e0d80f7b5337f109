import { ApiFailure, hasBadStatus, isEmailUnconfirmed, isRejectedInput, isUnanswered } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import type { Form } from '@/core/form/useForm';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import type { EmailConfirmationAnswer, LoginAnswer } from '@/core/records/auth';
import { showNoConnection } from '@/core/ui/showFailure';
import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { login, type LoginRequest, sendConfirmationCode } from '../api';
import type { useLatestRequest } from '../useLatestRequest';
import { showLoginFailed, storeToken } from './storeToken';

export type Credentials = Pick<LoginRequest, 'user_email' | 'user_password'>;

const nonEmptyText = (value: unknown) => (typeof value === 'string' && value ? value : undefined);

export function useEmailSignIn({ attempt, setNotice }: ReturnType<typeof useLatestRequest>, form: Form<Credentials>) {
  const { navigate } = useAppNavigation();

  const confirmAccount = (email: string) =>
    attempt(
      'confirmation',
      async (signal) => {
        await sendConfirmationCode(email, signal);
        navigate('ConfirmPassword');
      },
      (failure) => {
        const { answer, message } = failure as ApiFailure;
        const refusal = answer as Partial<EmailConfirmationAnswer> | undefined;
        if (isUnanswered(failure)) showAlert(inLanguage('Erreur survenue!', 'An error has occurred!'), message);
        else if (hasBadStatus(failure))
          showAlert(inLanguage('Une erreur est survenue', 'An error has occurred'), refusal?.error?.user_email);
        else showAlert(inLanguage('Erreur', 'Error'), refusal?.message);
      },
    );

  function showRefusal(failure: ApiFailure) {
    const { user_email, user_password } = (failure.answer as Partial<LoginAnswer> | undefined)?.error ?? {};
    const fieldErrors = { user_email: nonEmptyText(user_email), user_password: nonEmptyText(user_password) };
    form.setServerErrors(fieldErrors);
    if (fieldErrors.user_email || fieldErrors.user_password) return;
    if (isRejectedInput(failure)) setNotice('login:error_default');
    else showLoginFailed();
  }

  /**
   * Signs in an existing account by e-mail, despite the name. The credentials are sent up to three times, as long as no
   * answer arrives.
   */
  const signUp = ({ user_email, user_password }: Credentials, user_ip: string) => {
    const request = { user_email: user_email.toLowerCase(), user_password, user_ip };
    return attempt(
      'email',
      async (signal) => {
        const send = () => login(request, signal);
        const { access_token } = await retry(send, { delaysMs: [1000, 1000], retryIf: isUnanswered, signal });
        await storeToken(access_token);
      },
      (failure) => {
        if (isUnanswered(failure)) showNoConnection();
        else if (!(failure instanceof ApiFailure)) showLoginFailed();
        else if (isEmailUnconfirmed(failure)) void confirmAccount(request.user_email);
        else showRefusal(failure);
      },
    );
  };

  return signUp;
}
