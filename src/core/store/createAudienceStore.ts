import type { AudienceLists } from '../records/audience';
import type { UserRow } from '../records/profile';
import { people } from './rows';
import { slice } from './slice';

const newestFirst = <Row>(rows: Row[]) => [...rows].reverse();

const nobody = {
  friends_audience: [] as UserRow[],
  followers_audience: [] as UserRow[],
  followings_audience: [] as UserRow[],
  invite_received_audience: [] as UserRow[],
  invite_sent_audience: [] as UserRow[],
  blocked_audience: [] as UserRow[],
  friends_audience_number: 0,
  followers_audience_number: 0,
  followings_audience_number: 0,
  invite_received_audience_number: 0,
  invite_sent_audience_number: 0,
  blocked_audience_number: 0,
  /** Called after a change of buddies. */
  updateProfilInfo: undefined as (() => void) | undefined,
  /** Whose audience the lists hold. */
  user_id_to_show_audience: undefined as number | undefined,
};

type Audience = typeof nobody;
type List = 'friends_audience' | 'invite_received_audience' | 'invite_sent_audience' | 'blocked_audience';

/** The count also covers people who are not in the list, so it goes down in any case. */
const removeFrom =
  (list: List) =>
  (state: Audience, user_id: number): Partial<Audience> => ({
    [list]: people.remove(state[list], { user_id }),
    [`${list}_number`]: Math.max(0, state[`${list}_number`] - 1),
  });

/** The people around the user whose audience is shown. */
export const createAudienceStore = slice(nobody)({
  /** The back end sends the oldest first; buddies alone keep that order. */
  ADD_AUDIENCE: (_state, lists: AudienceLists) => ({
    friends_audience: [...lists.friends_invited, ...people.newOf(lists.friends_invited, lists.friends_accepted)],
    followers_audience: newestFirst(lists.followers),
    followings_audience: newestFirst(lists.followings),
    invite_received_audience: newestFirst(lists.invite_received),
    invite_sent_audience: newestFirst(lists.invite_sent),
    blocked_audience: newestFirst(lists.blocked),
    friends_audience_number: lists.friends_invited.length + lists.friends_accepted.length,
    followers_audience_number: lists.followers.length,
    followings_audience_number: lists.followings.length,
    invite_received_audience_number: lists.invite_received.length,
    invite_sent_audience_number: lists.invite_sent.length,
    blocked_audience_number: lists.blocked.length,
    user_id_to_show_audience: lists.user_id,
  }),
  EMPTY_AUDIENCE: () => nobody,
  UPDATE_PROFILE_INFO: (_state, updateProfilInfo: () => void) => ({ updateProfilInfo }),
  DELETE_BUDDY: removeFrom('friends_audience'),
  APPROVE_OR_REFUSE_BUDDY: removeFrom('invite_received_audience'),
  CANCEL_BUDDY: removeFrom('invite_sent_audience'),
  UNBLOCK_BUDDY: removeFrom('blocked_audience'),
});
