import { api } from '@/core/api/api';
import { session } from '@/core/session/session';
import { signIn, signOut } from '@/core/session/sessionLife';

/** Signs in as this seed account. Without a username, signs in as awa, unless a user is signed in. */
export async function signInAs(username?: string) {
  const { access_token, user } = session.state();
  if (access_token && (!username || user.user_username === username)) return;
  if (access_token) await signOut();
  const { text } = await api('dev/as', 'POST', { username: username ?? 'awa' });
  await signIn((JSON.parse(text) as { access_token: string }).access_token);
}
