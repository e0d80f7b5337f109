import { signIn } from '@/core/session/sessionLife';
import { currentLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { changeUserLangage } from '../api';

/** Ends every sign-in: the back end learns the language, the session gets the token. */
export async function storeToken(token: string | undefined) {
  if (!token) throw new Error('The answer holds no token.');
  void changeUserLangage(token, currentLanguage()).catch(() => {}); // the settings screen can send it again
  await signIn(token);
}

export function showLoginFailed() {
  showAlert(text('login:loginFailed'), text('login:pleaseTryAgainAndIfTheProblemPersists'));
}
