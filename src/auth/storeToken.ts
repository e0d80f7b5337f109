import { signIn } from '@/core/session/sessionLife';
import { currentLanguage } from '@/i18n/i18n';
import { saveLanguage } from './api';

/** Ends every sign-in: the back end learns the language, the session gets the token. */
export async function storeToken(token: string) {
  void saveLanguage(token, currentLanguage()).catch(() => {}); // the settings screen can send it again
  await signIn(token);
}
