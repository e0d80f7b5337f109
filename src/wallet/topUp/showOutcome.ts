import { showNoConnection } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import type { TopUpOutcome } from './topUp';

function messageFor(outcome: TopUpOutcome): [title: string, text: string] | undefined {
  switch (outcome) {
    case 'credited':
      return [text('profil:accountReloadedSuccessfully'), text('profil:yourAccountHasbeenSuccessfullyRecharged')];
    case 'full':
      return [
        inLanguage('Votre téléphone est plein', 'Your phone is full'),
        inLanguage(
          'Rien n’a été débité. Libérez de l’espace, puis réessayez.',
          'Nothing was charged. Free up some space, then try again.',
        ),
      ];
    case 'failed':
      return ['', text('profil:transactionFailedTryAgain')];
    case 'insufficientFunds':
      return [text('profil:insufficientBalance'), text('profil:makeSureYouHaveEnoughFunds')];
    case 'wrongCode':
      return [text('profil:transactionFailed'), text('profil:insufficientFundOrIncorrectOTP')];
    case 'noAccount':
      return [text('profil:transactionFailed'), text('profil:thisPhoneNumberDoesNotHaveAKessamoAccount')];
    case 'earlierIsOpen':
      return ['', 'Vous avez une transaction en attente de confirmation.']; // French in both languages
    case 'waiting':
      return ['', text('profil:paymentAwaitingConfirmation')];
    case 'unknown':
      return [
        '',
        inLanguage(
          'Le service de paiement n’a pas donné de réponse claire : nous ne savons pas si ce paiement a été effectué.',
          'The payment service gave no clear answer: we don’t know whether this payment was made.',
        ),
      ];
    case 'unpaid':
      return [
        text('profil:transactionFailedTryAgain'),
        inLanguage(
          'Si vous êtes débité malgré tout, vos coins seront crédités.',
          'If you are charged all the same, your coins will be credited.',
        ),
      ];
    case 'unanswered':
      return [
        '',
        inLanguage(
          'Nous ne savons pas encore où en est ce paiement. Il est conservé : réessayez dans un instant.',
          'We don’t know yet how this payment stands. It is kept: try again in a moment.',
        ),
      ];
    case 'notCredited':
      return [
        '',
        inLanguage(
          'Votre paiement a été reçu, mais vos coins ne sont pas encore crédités. Ne payez pas une seconde fois.',
          'Your payment was received, but your coins are not yet credited. Don’t pay a second time.',
        ),
      ];
    case 'offline': // has a dialog of its own
    case 'started': // the screen shows the next step
    case 'stillUnknown': // the screen still shows the message about the earlier payment
    case 'closed':
    case 'aborted':
      return undefined;
  }
}

const shown = new WeakSet<Promise<TopUpOutcome>>();

/** Shows the outcome on whichever screen the user is. Only once, also if several screens wait for the same run. */
export async function showOutcome(run: Promise<TopUpOutcome>): Promise<TopUpOutcome> {
  const outcome = await run;
  if (shown.has(run)) return outcome;
  shown.add(run);
  const message = messageFor(outcome);
  if (message) showAlert(...message);
  if (outcome === 'offline') showNoConnection();
  return outcome;
}
