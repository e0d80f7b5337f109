import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { Language } from '@/i18n/texts';
import { isUser } from '../api/checks';
import type { User } from '../records/profile';
import { storage } from '../storage/storage';

export type SessionState = {
  /** `user_id` 0 = signed in, but the back end has not told yet as whom. No screen is drawn until then. */
  user: User;
  /** Empty = signed out. */
  access_token: string;
  /** An account or page switch runs: no navigator is shown. */
  isConnectingMutliAccount: boolean;
  /** The phone doesn't give the token away yet: nobody knows whether somebody is signed in. */
  isLocked: boolean;
};

export type SessionAction =
  | { type: 'TOKEN_LOCKED' }
  | { type: 'RESTORE_TOKEN'; payload: string | null | undefined }
  | { type: 'SIGN_OUT' }
  | { type: 'UPDATE_LANGAGE'; payload: Language }
  | { type: 'UPDATE_PROFILE'; payload: User | null | undefined }
  | { type: 'CHANGE_ACCOUNT'; payload: boolean };

const nobody: User = {
  user_id: 0,
  user_oauth_provider: null,
  user_oauth_id: null,
  user_civility: '',
  user_type: null,
  user_name: '',
  user_surname: '',
  user_username: '',
  user_email: '',
  user_pays: 0,
  user_ville: '',
  user_email_verified_at: null,
  user_active: 0,
  user_verified: 0,
  user_gold: 0,
  user_match_value: 0,
  user_badge_goal: null,
  user_badge_business: null,
  user_badge_hobby: null,
  user_badge_food: null,
  user_badge_color: null,
  user_lang_session: 'en',
  user_email_notification: 0,
  profile: { prof_user: 0, prof_picture: null },
};

export const initialState: SessionState = {
  user: nobody,
  access_token: '',
  isConnectingMutliAccount: false,
  isLocked: false,
};

/** Always with a profile. Nobody reads the two tokens, and the record is stored in the clear. */
function asKept(user: User): User {
  const kept: User & { user_token?: unknown; user_create_token?: unknown } = { ...user };
  kept.profile ??= { prof_user: user.user_id, prof_picture: null };
  delete kept.user_token;
  delete kept.user_create_token;
  return kept;
}

export function reducer(state: SessionState, action: SessionAction): SessionState {
  switch (action.type) {
    case 'TOKEN_LOCKED':
      return { ...state, isLocked: true };
    case 'RESTORE_TOKEN': {
      const access_token = action.payload ?? '';
      if (access_token === state.access_token) return { ...state, isLocked: false };
      // The user known so far belongs to the old token: no call may carry that id with the new one.
      const user = { ...nobody, user_lang_session: state.user.user_lang_session };
      return { ...state, access_token, user, isLocked: false };
    }
    case 'SIGN_OUT':
      return { ...state, access_token: '', isLocked: false };
    case 'UPDATE_LANGAGE':
      return { ...state, user: { ...state.user, user_lang_session: action.payload } };
    case 'UPDATE_PROFILE':
      return action.payload && isUser(action.payload) ? { ...state, user: asKept(action.payload) } : state;
    case 'CHANGE_ACCOUNT':
      return { ...state, isConnectingMutliAccount: action.payload };
    default:
      return state;
  }
}

const store = createStore<SessionState>(() => initialState);
let running = new AbortController();

/** Who is signed in. `sessionLife` begins and ends it; screens send UPDATE_PROFILE and UPDATE_LANGAGE alone. */
export const session = {
  state: store.getState,
  subscribe: store.subscribe,

  dispatch(action: SessionAction) {
    const before = store.getState();
    const after = reducer(before, action);
    const ended = running;
    const hasEnded = before.access_token !== '' && before.access_token !== after.access_token;
    if (hasEnded) running = new AbortController();
    if (action.type === 'UPDATE_PROFILE' && after !== before && after.access_token) storage.user.set(after.user);
    store.setState(after);
    if (hasEnded) ended.abort();
  },

  /** Ends with the session that is signed in now. Whatever a session starts hangs on it. */
  signal: (): AbortSignal => running.signal,
};

/** Redraws when the selected part changes: `useSession((state) => state.user.user_id)`. */
export const useSession = <Part>(select: (state: SessionState) => Part): Part => useStore(store, select);
