import type {
  BuddyPivot,
  FlatUserRow,
  FullUser,
  ProfileDetails,
  UserBase,
  UserRelations,
  UserRow,
} from '@/core/records/profile';
import { BADGE_FAMILIES } from '../core/badges';
import { SECOND } from '../core/Clock';
import { notFound } from '../core/answers';
import type { View } from '../core/routes';
import type { StoredBuddy, StoredUser } from '../rows/people';
import type { State } from '../state';

/** The stored account. Ends the call with 404 if there is none. */
export function userOf(state: State, id: number | null): StoredUser {
  return state.users.get(id) ?? notFound('No such user');
}

/** Whether the account is active. Lists leave out suspended and deactivated accounts. */
export function isShown({ state }: View, id: number): boolean {
  return state.users.get(id)?.state === 'active';
}

/** The match of two users: 20 percent for each badge that they share. */
export function matchOf(user: StoredUser, other: StoredUser): number {
  return 20 * BADGE_FAMILIES.filter((family) => user[family] && user[family] === other[family]).length;
}

/** The user's country as an `ip_country_id`. The `user_pays` of a person is an id of the sign-up list instead. */
export function countryOf(state: State, { user_type, user_pays }: StoredUser): number | null {
  return user_type === 'PAGE' ? user_pays : toIpCountry(state, user_pays);
}

/** Converts an id of the sign-up list to an `ip_country_id`. */
function toIpCountry(state: State, signupId: number | null): number | null {
  const name = state.signupCountries.find((country) => Number(country.Sort_Order) === signupId)?.Commo_Name;
  return state.countries.find((country) => country.ip_country_name === name)?.ip_country_id ?? null;
}

export function isOnline(state: State, user: StoredUser): boolean {
  return user.always_online || state.clock.within(user.user_last_activity, 30 * SECOND);
}

/** The `connection_status` in the chat. The user is online if it isn't empty. */
export function connectionOf(state: State, user: StoredUser): { user_id: number }[] {
  return isOnline(state, user) ? [{ user_id: user.user_id }] : [];
}

/** Null if the user hides it. */
export function lastActivityOf(state: State, user: StoredUser): string | null {
  if (!user.user_show_last_seen) return null;
  return user.always_online ? state.clock.now() : user.user_last_activity;
}

function userBase({ viewer }: View, user: StoredUser): UserBase {
  return {
    user_id: user.user_id,
    user_surname: user.user_surname,
    user_name: user.user_name,
    user_username: user.user_username,
    user_civility: user.user_civility,
    user_type: user.user_type,
    user_verified: user.user_verified,
    user_gold: user.user_gold,
    user_badge_goal: user.user_badge_goal,
    user_badge_business: user.user_badge_business,
    user_badge_hobby: user.user_badge_hobby,
    user_badge_food: user.user_badge_food,
    user_badge_color: user.user_badge_color,
    user_match_value: matchOf(viewer, user),
  };
}

/** A user as most lists and records contain it, with a nested `profile`. */
export function userRow(view: View, id: number): UserRow {
  const user = userOf(view.state, id);
  return { ...userBase(view, user), profile: { prof_user: id, prof_picture: user.profile.prof_picture } };
}

/** A user with `prof_picture` as its own field, for the few calls that answer so. */
export function flatUserRow(view: View, id: number): FlatUserRow {
  const user = userOf(view.state, id);
  return { ...userBase(view, user), prof_picture: user.profile.prof_picture };
}

export function userRowWithRelations(view: View, id: number): UserRow & UserRelations {
  return { ...userRow(view, id), ...relationsOf(view, id) };
}

export function fullUser(view: View, id: number): FullUser {
  const user = userOf(view.state, id);
  const own = id === view.viewer.user_id;
  return {
    ...userBase(view, user),
    user_email: user.user_email,
    user_ville: user.user_ville,
    user_pays: user.user_pays,
    user_lang_session: user.user_lang_session,
    user_langue: user.user_langue,
    user_show_last_seen: user.user_show_last_seen,
    user_email_notification: user.user_email_notification,
    user_active: user.user_active,
    user_visible: user.user_visible,
    user_last_activity: lastActivityOf(view.state, user),
    user_oauth_provider: user.user_oauth_provider,
    user_oauth_id: user.user_oauth_id,
    user_email_verified_at: user.user_email_verified_at,
    user_created_at: user.user_created_at,
    user_updated_at: user.user_updated_at,
    ...(own && { user_wallet_balance: user.user_wallet_balance }),
    profile: { ...user.profile },
  };
}

/** The buddy relation or request between two users, in either direction. */
export function buddyBetween(state: State, userA: number, userB: number): StoredBuddy | undefined {
  return state.buddies.find(
    ({ budd_sender, budd_receiver }) =>
      (budd_sender === userA && budd_receiver === userB) || (budd_sender === userB && budd_receiver === userA),
  );
}

export function areBuddies(state: State, userA: number, userB: number): boolean {
  return buddyBetween(state, userA, userB)?.budd_state === 1;
}

/** The other user of a relation. */
export function otherOf(row: StoredBuddy, id: number): number {
  return row.budd_sender === id ? row.budd_receiver : row.budd_sender;
}

export function buddyIds(state: State, id: number): number[] {
  return state.buddies
    .filter((row) => row.budd_state === 1 && (row.budd_sender === id || row.budd_receiver === id))
    .map((row) => otherOf(row, id));
}

export function buddyPivot({ budd_id: _, ...pivot }: StoredBuddy): BuddyPivot {
  return pivot;
}

export function isBlockedEitherWay(state: State, userA: number, userB: number): boolean {
  return state.blocks.has(userA, userB) || state.blocks.has(userB, userA);
}

/** The relations between the viewer and a user, from the user's side: a relation exists if its list has the viewer. */
function relationsOf({ state, viewer }: View, id: number): UserRelations {
  const viewerEntry = { user_id: viewer.user_id };
  const row = buddyBetween(state, viewer.user_id, id);
  const hasUserAsked = row?.budd_sender === id;
  const isPending = row?.budd_state === 0;
  const request = row && isPending ? [{ ...viewerEntry, pivot: buddyPivot(row) }] : [];
  const buddy = row && !isPending ? [viewerEntry] : [];
  return {
    invite_sent: hasUserAsked ? request : [],
    invite_received: hasUserAsked ? [] : request,
    friends_invited: hasUserAsked ? buddy : [],
    friends_accepted: hasUserAsked ? [] : buddy,
    followers: state.fans.has(viewer.user_id, id) ? [viewerEntry] : [],
  };
}

export type ProfileCounts = Pick<
  ProfileDetails,
  'sond_soutiens_count' | 'opinions_count' | 'votes_count' | 'top_comments_count' | 'top_suggestions_count'
>;

/** The header of a profile. `counts` come from the user's publications. */
export function profileDetails(view: View, id: number, counts: ProfileCounts): ProfileDetails {
  const { state, viewer } = view;
  const buddies = state.buddies.filter(
    (row) => row.budd_state === 1 && isShown(view, row.budd_sender) && isShown(view, row.budd_receiver),
  );
  return {
    ...fullUser(view, id),
    ...relationsOf(view, id),
    friends_accepted_count: buddies.filter((row) => row.budd_receiver === id).length,
    friends_invited_count: buddies.filter((row) => row.budd_sender === id).length,
    followers_count: state.fans.to(id).filter(({ from }) => isShown(view, from)).length,
    followings_count: state.fans.from(id).filter(({ to }) => isShown(view, to)).length,
    ...counts,
    muters_friends: state.mutes.has(viewer.user_id, id) ? 1 : 0,
  };
}
