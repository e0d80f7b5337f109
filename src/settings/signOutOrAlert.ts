import { signOut } from '@/core/session/sessionLife';
import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';

/** Signs out at the user's request. An alert says so if the token could not be deleted from the phone. */
export const signOutOrAlert = () =>
  void signOut().catch(() =>
    showAlert(
      inLanguage('Une erreur est survenue', 'An error has occurred'),
      inLanguage(
        'Vous serez peut-être reconnecté au prochain démarrage.',
        'You may be signed in again at the next start.',
      ),
    ),
  );
