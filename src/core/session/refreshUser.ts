import { latestWins } from '@/async/latestWins';
import { call } from '../api/call';
import { checked, isUser } from '../api/checks';
import type { SignedInUserAnswer } from '../records/auth';
import type { FullUser } from '../records/profile';
import { putBack } from './aside';
import { session } from './session';

const ask = latestWins();

/**
 * Asks for the signed-in user, at the start and after each change of that record. A refused token rejects with 401. An
 * answer that a later one has overtaken changes nothing.
 */
export async function refreshUser(): Promise<FullUser> {
  const isNews = ask();
  const user = checked((await call<SignedInUserAnswer>('api/get-user')).user, isUser);
  if (isNews()) {
    if (session.state().user.user_id === 0) putBack(user.user_id);
    session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  }
  return user;
}
