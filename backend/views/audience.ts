import type { AudienceLists, BuddySuggestion, BuddyToKnow, RequestRow } from '@/core/records/audience';
import type { View } from '../core/routes';
import type { StoredBuddy, StoredUser } from '../rows/people';
import {
  buddyBetween,
  buddyIds,
  buddyPivot,
  isBlockedEitherWay,
  isShown,
  matchOf,
  otherOf,
  userOf,
  userRow,
  userRowWithRelations,
} from './people';

/** The number of users in a list of suggestions. */
export const MAX_SUGGESTIONS = 30;

/** The buddies or the open requests of a user, oldest first. */
export function buddyRowsOf(view: View, id: number, which: 'buddies' | 'received' | 'sent'): StoredBuddy[] {
  return view.state.buddies
    .filter((row) => {
      if (!isShown(view, otherOf(row, id))) return false;
      if (which === 'buddies') return row.budd_state === 1 && (row.budd_sender === id || row.budd_receiver === id);
      return row.budd_state === 0 && (which === 'received' ? row.budd_receiver : row.budd_sender) === id;
    })
    .sort((a, b) => a.budd_send_date.localeCompare(b.budd_send_date));
}

/** The other user of a buddy relation or request of the user `id`. */
export function relationRow(view: View, row: StoredBuddy, id: number): RequestRow {
  return { ...userRow(view, otherOf(row, id)), pivot: buddyPivot(row) };
}

/** Requests and blocked users are visible only to the user. */
export function audienceLists(view: View, id: number): AudienceLists {
  const { state, viewer } = view;
  const own = id === viewer.user_id;
  const buddies = buddyRowsOf(view, id, 'buddies');
  const relationRows = (rows: StoredBuddy[]) => rows.map((row) => relationRow(view, row, id));
  const people = (ids: number[]) => ids.filter((id) => isShown(view, id)).map((id) => userRow(view, id));
  return {
    user_id: id,
    friends_invited: relationRows(buddies.filter((row) => row.budd_sender === id)),
    friends_accepted: relationRows(buddies.filter((row) => row.budd_receiver === id)),
    followers: people(state.fans.to(id).map(({ from }) => from)),
    followings: people(state.fans.from(id).map(({ to }) => to)),
    invite_received: own ? relationRows(buddyRowsOf(view, id, 'received')) : [],
    invite_sent: own ? relationRows(buddyRowsOf(view, id, 'sent')) : [],
    blocked: own ? people(state.blocks.from(id).map(({ to }) => to)) : [],
  };
}

/** The users without any relation to the viewer, best match first. */
export function strangers(view: View): StoredUser[] {
  const { state, viewer } = view;
  const me = viewer.user_id;
  return state.users
    .filter(
      ({ user_id, user_type }) =>
        user_id !== me &&
        user_type === null &&
        isShown(view, user_id) &&
        !buddyBetween(state, me, user_id) &&
        !state.fans.has(me, user_id) &&
        !state.mutes.has(me, user_id) &&
        !isBlockedEitherWay(state, me, user_id),
    )
    .sort((a, b) => matchOf(viewer, b) - matchOf(viewer, a));
}

export function suggestion(view: View, id: number): BuddySuggestion {
  const row = userRowWithRelations(view, id);
  const { prof_cover, prof_description } = userOf(view.state, id).profile;
  return { ...row, profile: { ...row.profile, prof_cover, prof_description } };
}

/** Strangers with common buddies, those with most first. The list starts and ends with an empty entry. */
export function buddiesToKnow(view: View): BuddyToKnow[] {
  const { state, viewer } = view;
  const buddies = new Set(buddyIds(state, viewer.user_id).filter((id) => isShown(view, id)));
  const suggestions = strangers(view)
    .map(({ user_id }) => ({ user_id, common: buddyIds(state, user_id).filter((id) => buddies.has(id)) }))
    .filter(({ common }) => common.length > 0)
    .sort((a, b) => b.common.length - a.common.length)
    .slice(0, MAX_SUGGESTIONS);
  if (suggestions.length === 0) return [];
  const spacer: BuddyToKnow = { buddy: {}, common_friends: [], common_friends_count: 0 };
  return [
    spacer,
    ...suggestions.map(({ user_id, common }) => ({
      buddy: suggestion(view, user_id),
      common_friends: common.map((id) => ({ profile: userRow(view, id).profile })),
      common_friends_count: common.length,
    })),
    spacer,
  ];
}
