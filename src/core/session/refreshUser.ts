import { latestWins } from '@/async/latestWins';
import { sharedWork } from '@/async/sharedWork';
import { askAfterSession } from '../api/access';
import { isUnauthorized } from '../api/ApiFailure';
import { call, type CallOptions } from '../api/call';
import { checked, isUser } from '../api/checks';
import type { SignedInUserAnswer } from '../records/auth';
import type { FullUser } from '../records/profile';
import { putBack } from './aside';
import { session } from './session';
import { refuseSession } from './sessionLife';

const ask = latestWins();

/**
 * Asks for the signed-in user, at the start and after each change of that record. A refused token signs out. An answer
 * that a later one has overtaken changes nothing.
 */
export async function refreshUser(options?: CallOptions): Promise<FullUser> {
  const isNews = ask();
  const answer = await call<SignedInUserAnswer>('api/get-user', { ...options, judges401: true }).catch(
    async (failure: unknown) => {
      if (isUnauthorized(failure)) await refuseSession();
      throw failure;
    },
  );
  const user = checked(answer.user, isUser);
  if (isNews()) {
    if (session.state().user.user_id === 0) putBack(user.user_id);
    session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  }
  return user;
}

const check = sharedWork((_: 'session') => refreshUser({ timeoutMs: 10_000 }).catch(() => {}));
askAfterSession(() => check('session'));
