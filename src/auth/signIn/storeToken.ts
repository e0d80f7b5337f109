import { logBug } from '@/async/logBug';
import { signIn } from '@/core/session/sessionLife';
import { currentLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { changeUserLangage } from '../api';

/** Signs the user in with this token: the last step of every sign-in. Also sends the language to the back end. */
export async function storeToken(token: string | undefined) {
  if (!token) throw new Error('The answer holds no token.');
  void changeUserLangage(token, currentLanguage()).catch(logBug); // after a failure, the user can still set it in the settings
  await signIn(token);
}

export function showLoginFailed() {
  showAlert(text('login:loginFailed'), text('login:pleaseTryAgainAndIfTheProblemPersists'));
}
