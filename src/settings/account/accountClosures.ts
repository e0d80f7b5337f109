import { isUnauthorized } from '@/core/api/ApiFailure';
import { discardUnfinished } from '@/core/session/accountStorage';
import { keptAccounts } from '@/core/session/keptAccounts';
import { session } from '@/core/session/session';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { closeAccount } from '../api';
import { signOutOrTell } from '../signOutOrTell';

/** The two ways to give up an account, by the routes' `typeSelected`. */
export const accountClosures = [
  {
    how: 'deactivate',
    choice: 'profilParam:desactivateAccount',
    meaning: 'profilParam:desactivatngYourAccountisTemporary',
    onward: 'profilParam:continueToAccountDesactivation',
    title: 'profilParam:desactivationAccount',
    heading: { fr: 'Demande de désactivation', en: 'Deactivation request' },
    sent: 'profilParam:desactivationRequest',
    farewell: 'profilParam:weAreSorryThatYouTemporarilyDeactivateYourVokariAccount',
  },
  {
    how: 'delete',
    choice: 'profilParam:suppressionDeCompte',
    meaning: 'profilParam:deletingYourAccountIsPermanent',
    onward: 'profilParam:continueToAccountDeletion',
    title: 'profilParam:suppressionDuCompte',
    heading: { fr: 'Demande de suppression', en: 'Deletion request' },
    sent: 'profilParam:deletionRequest',
    farewell: 'profilParam:weAreSorryToSeeYouLeaveVokari',
  },
] as const;

export type AccountClosure = (typeof accountClosures)[number];

/** The token is of no use any more: however the alert goes, the session ends with it. */
function sayAndLeave(title: string, message: string) {
  const signal = session.signal();
  const end = () => {
    if (!signal.aborted) signOutOrTell();
  };
  showAlert(title, message, { buttons: [{ text: 'OK', onPress: end }], onDismiss: end });
}

/** Asks the back end and tells how it went, wherever the user is by then. */
export async function requestClosure({ how, sent, farewell }: AccountClosure): Promise<void> {
  const { user } = session.state();
  // What has to leave the phone does so before the alert, over which the app may be closed.
  try {
    await closeAccount(how);
    if (how === 'delete') {
      discardUnfinished(user.user_id);
      void keptAccounts.removeOwner({ user });
    } else void keptAccounts.remove({ user });
    sayAndLeave(text(sent), text(farewell));
  } catch (failure) {
    // Something else has ended the token, or an earlier try: nobody can tell which.
    if (isUnauthorized(failure)) {
      void keptAccounts.remove({ user });
      sayAndLeave(
        inLanguage('Votre session a pris fin', 'Your session has ended'),
        inLanguage(
          "Votre demande n'a pas pu être confirmée. Si elle a été reçue, une nouvelle connexion l'annule.",
          'Your request could not be confirmed. If it was received, signing in again cancels it.',
        ),
      );
    } else showDefaultFailure(failure);
  }
}
