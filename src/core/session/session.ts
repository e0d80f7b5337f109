import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { Language } from '@/i18n/texts';
import { isUser } from '../api/checks';
import type { User } from '../records/profile';
import { storage } from '../storage/storage';

export type SessionState = {
  /** While `user_id` is 0, the signed-in user isn't loaded yet, and no screen is shown. */
  user: User;
  /** Empty after a sign-out. */
  access_token: string;
  /** True during a switch to another account or page. No navigator is shown. */
  isConnectingMutliAccount: boolean;
  /** The secure storage can't be read yet, so it isn't known whether a user is signed in. */
  isLocked: boolean;
};

export type SessionAction =
  | { type: 'TOKEN_LOCKED' }
  | { type: 'RESTORE_TOKEN'; payload: string | null | undefined }
  | { type: 'SIGN_OUT' }
  | { type: 'UPDATE_LANGAGE'; payload: Language }
  | { type: 'UPDATE_PROFILE'; payload: User | null | undefined }
  | { type: 'CHANGE_ACCOUNT'; payload: boolean };

const noUser: User = {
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
  user: noUser,
  access_token: '',
  isConnectingMutliAccount: false,
  isLocked: false,
};

/** Adds a missing profile, and removes the tokens: nothing reads them, and the record is stored unencrypted. */
function normalized(user: User): User {
  const copy: User & { user_token?: unknown; user_create_token?: unknown } = { ...user };
  copy.profile ??= { prof_user: user.user_id, prof_picture: null };
  delete copy.user_token;
  delete copy.user_create_token;
  return copy;
}

export function reducer(state: SessionState, action: SessionAction): SessionState {
  switch (action.type) {
    case 'TOKEN_LOCKED':
      return { ...state, isLocked: true };
    case 'RESTORE_TOKEN': {
      const access_token = action.payload ?? '';
      if (access_token === state.access_token) return { ...state, isLocked: false };
      // The user of the old token is removed, so that no request combines the old user_id with the new token.
      const user = { ...noUser, user_lang_session: state.user.user_lang_session };
      return { ...state, access_token, user, isLocked: false };
    }
    case 'SIGN_OUT':
      return { ...state, access_token: '', isLocked: false }; // the next RESTORE_TOKEN removes the user
    case 'UPDATE_LANGAGE':
      return { ...state, user: { ...state.user, user_lang_session: action.payload } };
    case 'UPDATE_PROFILE':
      return action.payload && isUser(action.payload) ? { ...state, user: normalized(action.payload) } : state;
    case 'CHANGE_ACCOUNT':
      return { ...state, isConnectingMutliAccount: action.payload };
    default:
      return state;
  }
}

const store = createStore<SessionState>(() => initialState);
let controller = new AbortController();

/**
 * The signed-in user and token. To sign in or out use `sessionLife.ts`; screens only dispatch UPDATE_PROFILE and
 * UPDATE_LANGAGE.
 */
export const session = {
  state: store.getState,
  subscribe: store.subscribe,

  dispatch(action: SessionAction) {
    const before = store.getState();
    const after = reducer(before, action);
    const previous = controller;
    const isProfileChanged = action.type === 'UPDATE_PROFILE' && after !== before;
    const isSignedIn = after.access_token !== '';
    const hasEnded = before.access_token !== '' && before.access_token !== after.access_token;
    if (hasEnded) controller = new AbortController(); // first, since listeners may start work for the new session
    if (isProfileChanged && isSignedIn) storage.user.set(after.user);
    store.setState(after);
    if (hasEnded) previous.abort();
  },

  /** Aborted when the current session ends. Pass it to every request, timer or player that the session starts. */
  signal: (): AbortSignal => controller.signal,
};

/** Re-renders when the selected part changes: `useSession((state) => state.user.user_id)`. */
export const useSession = <Part>(select: (state: SessionState) => Part): Part => useStore(store, select);
