import { dedupeInFlight } from '@/async/dedupeInFlight';
import { latestWins } from '@/async/latestWins';
import { logBug } from '@/async/logBug';
import { isUnauthorized } from '../api/ApiFailure';
import { call, type CallOptions } from '../api/call';
import { isUser, requireValid } from '../api/checks';
import { registerSessionCheck } from '../api/sessionCheck';
import type { SignedInUserAnswer } from '../records/auth';
import type { FullUser } from '../records/profile';
import { restoreUnfinished } from './accountStorage';
import { session } from './session';
import { signOut } from './sessionLife';

const startRequest = latestWins();

/**
 * Loads the signed-in user: at the start, and after each change of the profile. Signs out if the server refuses the
 * token. Only the newest request updates the session.
 */
export async function refreshUser(options?: CallOptions): Promise<FullUser> {
  const isNewest = startRequest();
  const answer = await call<SignedInUserAnswer>('api/get-user', { ...options, handles401: true }).catch(
    async (failure: unknown) => {
      if (isUnauthorized(failure)) await signOut();
      throw failure;
    },
  );
  const user = requireValid(answer.user, isUser);
  if (isNewest()) {
    const isFirstLoad = session.state().user.user_id === 0;
    if (isFirstLoad) restoreUnfinished(user.user_id);
    session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  }
  return user;
}

// `dedupeInFlight` needs a key, although there is only one session.
const checkSession = dedupeInFlight((_: 'session') => refreshUser({ timeoutMs: 10_000 }).catch(logBug));
registerSessionCheck(() => checkSession('session'));
