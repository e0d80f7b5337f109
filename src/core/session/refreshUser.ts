import { call } from '../api/call';
import type { SignedInUserAnswer } from '../records/auth';
import type { FullUser } from '../records/profile';
import { session } from './session';

/** Asks for the signed-in user, at the start and after each change of that record. A refused token rejects with 401. */
export async function refreshUser(): Promise<FullUser> {
  const { user } = await call<SignedInUserAnswer>('api/get-user');
  session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  return user;
}
