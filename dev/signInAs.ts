import { api } from '@/core/api/api';
import { session } from '@/core/session/session';
import { signIn } from '@/core/session/sessionLife';

/** Signs in as a seed account, unless a user is signed in. */
export async function signInAs(username: string) {
  if (session.state().access_token) return;
  const { text } = await api('dev/as', 'POST', { username });
  await signIn((JSON.parse(text) as { access_token: string }).access_token);
}
