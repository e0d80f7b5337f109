import { latestWins } from '@/async/latestWins';
import { dedupeInFlight } from '@/async/dedupeInFlight';
import { registerSessionCheck } from '../api/sessionCheck';
import { isUnauthorized } from '../api/ApiFailure';
import { call, type CallOptions } from '../api/call';
import { requireValid, isUser } from '../api/checks';
import type { SignedInUserAnswer } from '../records/auth';
import type { FullUser } from '../records/profile';
import { restoreUnfinished } from './accountStorage';
import { session } from './session';
import { refuseSession } from './sessionLife';

const ask = latestWins();

/**
 * Asks for the signed-in user, at the start and after each change of that record. A refused token signs out. An answer
 * that a later one has overtaken changes nothing.
 */
export async function refreshUser(options?: CallOptions): Promise<FullUser> {
  const isNews = ask();
  const answer = await call<SignedInUserAnswer>('api/get-user', { ...options, handles401: true }).catch(
    async (failure: unknown) => {
      if (isUnauthorized(failure)) await refuseSession();
      throw failure;
    },
  );
  const user = requireValid(answer.user, isUser);
  if (isNews()) {
    if (session.state().user.user_id === 0) restoreUnfinished(user.user_id);
    session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  }
  return user;
}

const check = dedupeInFlight((_: 'session') => refreshUser({ timeoutMs: 10_000 }).catch(() => {}));
registerSessionCheck(() => check('session'));
