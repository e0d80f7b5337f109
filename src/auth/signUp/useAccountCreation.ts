import { isRejectedInput, isUnanswered, signUpRefusal } from '@/core/api/ApiFailure';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { inLanguage, text } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import { showAlert } from '@/platform/dialogs';
import { isUnconfirmed, sendConfirmationCode } from '../api';
import { useLatestRequest } from '../useLatestRequest';
import type { AccountValues } from './accountRequests';

type Account = Pick<AccountValues, 'user_email' | 'user_password'>;
type Message = { title: TextKey; text: TextKey; notice: TextKey };

const pleaseTryAgain = 'register:failedToCreateAccountDesc';
const messages = {
  taken: {
    title: 'register:emailAddressAlreadyUsed',
    text: 'register:emailAddressAlreadyUsedDesc',
    notice: 'register:emailAddressAlreadyUsed',
  },
  notAllowed: {
    title: 'register:unauthorizedEmailAddress',
    text: 'register:unauthorizedEmailAddressDesc',
    notice: 'register:unauthorizedEmailAddress',
  },
  // The back end has rejected the input: sending it again would fail again.
  refused: {
    title: 'register:failedToCreateAccount',
    text: 'register:checkInformation',
    notice: 'register:checkInformation',
  },
  unanswered: {
    title: 'register:internetConnectionFailure',
    text: pleaseTryAgain,
    notice: 'register:internetConnectionFailure',
  },
  other: { title: 'register:failedToCreateAccount', text: pleaseTryAgain, notice: pleaseTryAgain },
} satisfies Record<string, Message>;

export type CreationFailure = keyof typeof messages;

const kindOf = (failure: unknown): CreationFailure =>
  isUnanswered(failure) ? 'unanswered' : (signUpRefusal(failure) ?? 'other');

/** Creates the account, requests a confirmation code, and opens `ConfirmPassword`, where the user enters the code. */
export function useAccountCreation(screen: 'CreateAccount' | 'Register', onFailure: (kind: CreationFailure) => void) {
  const { push, replace } = useAppNavigation();
  const { running, notice, setNotice, attempt } = useLatestRequest();

  /** The account exists, but its code could not be requested. */
  const showCodeNotSent = () =>
    showAlert(
      inLanguage("Échec de l'envoi du mail de confirmation", 'Failed to send confirmation email'),
      inLanguage(
        'Veuillez vous rendre dans "Mot de passe oublié" pour renvoyer le code de confirmation',
        'Please go to "Forgot password" to resend the confirmation code',
      ),
      {
        buttons: [
          { text: text('profilParam:cancel'), style: 'cancel' },
          { text: text('login:forgotText'), style: 'destructive', onPress: () => push('Forgot') },
        ],
      },
    );

  const create = (account: Account, send: (signal: AbortSignal) => Promise<unknown>) =>
    attempt(
      'account',
      async (signal) => {
        await send(signal).catch(async (failure: unknown) => {
          // An earlier attempt may have created the account: its answer was lost, or its code was not mailed.
          const isOwnAccount = isRejectedInput(failure) && (await isUnconfirmed(account, signal));
          if (!isOwnAccount) throw failure;
        });
        const isCodeSent = await sendConfirmationCode(account.user_email, signal).then(
          () => true,
          () => false,
        );
        if (signal.aborted) return;
        if (isCodeSent) replace('ConfirmPassword', { route: screen });
        else showCodeNotSent();
      },
      (failure) => {
        const kind = kindOf(failure);
        const message = messages[kind];
        showAlert(text(message.title), text(message.text));
        setNotice(message.notice);
        onFailure(kind);
      },
    );

  return { create, isBusy: running !== null, notice, clearNotice: () => setNotice(null) };
}
