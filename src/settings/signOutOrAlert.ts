import { signOut } from '@/core/session/sessionLife';
import { inLanguage } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';

/** Signs out because the user wants to, who is told when the token stays on the phone. */
export const signOutOrTell = () =>
  void signOut().catch(() =>
    showAlert(
      inLanguage('Une erreur est survenue', 'An error has occurred'),
      inLanguage(
        'Vous serez peut-être reconnecté au prochain démarrage.',
        'You may be signed in again at the next start.',
      ),
    ),
  );
