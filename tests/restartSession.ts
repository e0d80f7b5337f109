import { session } from '@/core/session/session';

/** Restarts the session as a restart of the app does: what is in memory is lost, what is stored stays. */
export function restartSession() {
  const { access_token, user } = session.state();
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: access_token });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
}
