import type { OauthProvider } from '@/core/records/profile';
import type { StoredUser } from '../rows/people';
import type { State } from '../state';
import { addUser } from './addUser';
import { refuse } from './answers';
import { DAY } from './Clock';
import type { Fields } from './Fields';

/** Whether the account was deleted so long ago that it can't be reactivated. */
function isDeletedForGood(state: State, user: StoredUser): boolean {
  return user.state === 'deleted' && !state.clock.within(user.ended_at, 30 * DAY);
}

export function accountByEmail(state: State, email: string | null): StoredUser | undefined {
  const wanted = email?.trim().toLowerCase();
  return state.users.find((user) => user.user_email.toLowerCase() === wanted && !isDeletedForGood(state, user));
}

export function accountByUsername(state: State, username: string | null): StoredUser | undefined {
  const wanted = username?.trim().toLowerCase();
  return state.users.find((user) => user.user_username.toLowerCase() === wanted);
}

/** Signs in and returns a token. This reactivates a deactivated or deleted account. */
export function signIn(state: State, user: StoredUser): string {
  if (user.state === 'suspended') refuse({}, 401);
  user.state = 'active';
  user.ended_at = null;
  return state.signIn(user);
}

const PROVIDERS: readonly string[] = ['google', 'apple', 'microsoft'] satisfies OauthProvider[];

/**
 * The account of a user who signs in with a provider: found by the provider's id or the e-mail address, or a new one.
 */
export function findOrAddSocialAccount(state: State, body: Fields): StoredUser {
  const [provider, id, email] = [body.text('user_oauth_provider'), body.text('user_oauth_id'), body.text('user_email')];
  if (!provider || !PROVIDERS.includes(provider) || !id) refuse({}, 422);
  const identity = { user_oauth_provider: provider as OauthProvider, user_oauth_id: id };
  const existing = state.users.find(
    (user) => user.user_oauth_provider === provider && user.user_oauth_id === id && !isDeletedForGood(state, user),
  );
  if (existing) return existing;
  const now = state.clock.now();
  const sameEmail = accountByEmail(state, email);
  if (sameEmail) {
    return Object.assign(sameEmail, identity, { user_email_verified_at: sameEmail.user_email_verified_at ?? now });
  }
  const picture = body.text('prof_picture');
  return addUser(state, {
    ...identity,
    user_username: freeUsername(state, body.text('user_surname') ?? email?.split('@')[0] ?? provider),
    user_email: email ?? '',
    user_surname: body.text('user_surname') ?? '',
    user_name: body.text('user_name') ?? '',
    user_email_verified_at: now,
    profile: { prof_picture: picture && /^https?:\/\//.test(picture) ? picture : null },
  });
}

function freeUsername(state: State, wish: string): string {
  const stem = wish.toLowerCase().replace(/[^\p{L}\p{N}]+/gu, '_') || 'user';
  for (let number = 1; ; number++) {
    const username = number === 1 ? stem : `${stem}${number}`;
    if (!accountByUsername(state, username)) return username;
  }
}
