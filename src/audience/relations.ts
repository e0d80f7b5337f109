import { ApiFailure, call, type CallOptions } from '@/core/api/call';
import { checked, isUser, rowsOf } from '@/core/api/checks';
import { loadPage } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import { queryClient } from '@/core/cache/queryClient';
import { roadFor } from '@/core/cache/road';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type {
  AudienceAnswer,
  AudienceLists,
  BuddyRow,
  BuddySuggestion,
  BuddyToKnow,
  FanRow,
  FanTreatmentAnswer,
  RelationInfo,
  RequestRow,
} from '@/core/records/audience';
import type { FlatUserRow, ProfileDetailsAnswer } from '@/core/records/profile';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import {
  type BuddyState,
  buddyState,
  type PartlyRelated,
  type Related,
  relatedIn,
  relatedOf,
  withBuddyState,
  withFan,
} from './relationState';

// How the viewer and other users stand to each other: every call that changes or reads it.

const viewer = () => session.state().user;

export const relationKey = (user_id: number) => ['relation', user_id] as const;

/** Whatever came of it, whoever shows how the two stand asks again. */
async function change<Answer>(method: 'POST' | 'DELETE', name: string, user_id: number) {
  try {
    return await call<Answer>(`api/profile/${name}`, { method, body: { user_id } });
  } finally {
    void queryClient.invalidateQueries({ queryKey: relationKey(user_id) });
  }
}

/** Nobody waits for it. */
function tell(user_id: number, french: string, english: string) {
  const user = viewer();
  const name = fullName(user);
  void sendPushToUser(user_id, (inLanguage) => ({
    title: `${name} ${inLanguage('a vu votre profil.', 'saw your profile.')}`,
    body: `${name} ${inLanguage(french, english)}`,
    path: `/profiles/user/${user.user_id}`,
  }));
}

export async function requestBuddy(user_id: number) {
  await change('POST', 'request-buddy', user_id);
  tell(user_id, 'vous a envoyé une demande de pote.', 'sent you a friend request.');
}

/** From the profile: without a push. */
export const requestBuddyFromProfile = (user_id: number) => change('POST', 'v2/request-buddy', user_id);

export const cancelBuddyRequest = (user_id: number) => change('DELETE', 'request-cancel-buddy', user_id);

export async function approveBuddy(user_id: number) {
  await change('POST', 'approve-request-buddy', user_id);
  tell(user_id, 'a accepté votre demande.', 'accepted your request.');
}

export const refuseBuddy = (user_id: number) => change('POST', 'refuse-buddy-invitation', user_id);

export const deleteBuddy = (user_id: number) => change('DELETE', 'delete-buddy', user_id);

export const mute = (user_id: number) => change('POST', 'mute', user_id);

export const unmute = (user_id: number) => change('POST', 'unmute', user_id);

const lastBlockChange = perSession(() => new Map<number, Promise<void>>());

/** The back end's one call turns a block over, whichever way it stands: so it is asked first, and only in turn. */
function setBlocked(user_id: number, blocked: boolean) {
  const signal = session.signal();
  const turnOver = async () => {
    const lists = await loadAudience(viewer().user_id, { signal });
    if (lists.blocked.some((row) => row.user_id === user_id) !== blocked) await change('POST', 'blocked', user_id);
  };
  const turn = (lastBlockChange().get(user_id) ?? Promise.resolve()).then(turnOver, turnOver);
  lastBlockChange().set(user_id, turn);
  return turn;
}

/** Never unblocks, however often it is called. Rejects when it has failed. */
export const block = (user_id: number) => setBlocked(user_id, true);

export const unblock = (user_id: number) => setBlocked(user_id, false);

const RELATIONS = ['followers', 'friends_invited', 'friends_accepted', 'invite_sent', 'invite_received'] as const;
const COUNTS = ['followers_count', 'friends_invited_count', 'friends_accepted_count'] as const;

/** All relations and their counts. A profile that is closed to the viewer tells none: the viewer's own lists do. */
async function loadRelated({ user_id }: PartlyRelated): Promise<Related> {
  try {
    const answer = await call<ProfileDetailsAnswer>(`api/profile/user-profile-details/${segment(user_id)}`);
    const details = answer.user_profile_details;
    const lists = RELATIONS.map((list) => [list, details?.[list]] as const);
    if (!lists.every(([, rows]) => Array.isArray(rows))) throw new ApiFailure('incomplete', 'Answer without relations');
    const counts = COUNTS.filter((count) => count in details).map((count) => [count, details[count]] as const);
    return Object.fromEntries([['user_id', user_id], ...lists, ...counts]) as Related;
  } catch (failure) {
    if (!(failure instanceof ApiFailure && failure.kind === 'refused')) throw failure;
    return relatedIn(await loadAudience(viewer().user_id), user_id);
  }
}

const changeUser = roadFor<PartlyRelated>({
  idField: 'user_id',
  // Stories name a user too, and the lists of a user's audience bear the names of the relations.
  isOne: (record) => 'followers' in record && !('followings' in record),
  async load(user) {
    const related = await loadRelated(user);
    // A lookup that failed along with the change would hide the plus for good, as if the viewer had become a fan.
    void queryClient.invalidateQueries({
      queryKey: relationKey(user.user_id),
      predicate: ({ state }) => !!state.error,
    });
    return related;
  },
});

/** Shown at once wherever that user stands; of several presses the last one counts. Taken back when it fails. */
export function changeFan(user: PartlyRelated, fan: boolean, onFailure?: (failure: unknown) => void) {
  const { user_id: me } = viewer();
  return changeUser(user, {
    what: 'fan',
    guess: (row) => withFan(row, fan, me),
    // The call turns the relation over, whichever way it stands: so there is no other way to it than this one.
    send: async ({ user_id }) => {
      const { notification } = await change<FanTreatmentAnswer>('POST', 'fan-treatment', user_id);
      if (notification) tell(user_id, 'est devenu votre fan.', 'has become your fan.');
      // It stood the other way, and the call has made it what was shown before the press.
      if (!!notification !== fan) throw new ApiFailure('refused', 'Changed elsewhere');
    },
    onFailure,
  });
}

type Way = (user_id: number) => Promise<unknown>;

/** The call that leads from one state to another; there is none between the others. */
const ways = (ask: Way): Record<BuddyState, { [To in BuddyState]?: Way }> => ({
  none: { asked: ask },
  asked: { none: cancelBuddyRequest },
  asks: { buddies: approveBuddy, none: refuseBuddy },
  buddies: { none: deleteBuddy },
});

/**
 * Asks, withdraws, accepts, refuses or ends, whichever leads to `state`. Shown and taken back as `changeFan` is. The
 * profile asks by `requestBuddyFromProfile`.
 */
export function changeBuddy(
  user: Related,
  state: BuddyState,
  onFailure?: (failure: unknown) => void,
  ask: Way = requestBuddy,
) {
  const { user_id: me } = viewer();
  return changeUser(user, {
    what: 'buddy',
    guess: (row) => withBuddyState(row, state, me),
    send: async (row) => {
      const way = ways(ask)[buddyState({ ...user, ...row })][state];
      if (!way) throw new ApiFailure('refused', 'Changed elsewhere');
      await way(row.user_id);
    },
    onFailure,
  });
}

export async function loadRelation(user_id: number, options?: CallOptions): Promise<PartlyRelated> {
  const info = await call<RelationInfo>(`api/profile/user-relation-info/${segment(user_id)}`, {
    ...options,
    bare: true,
  });
  checked(info, () => 'is_fan' in info && 'is_friend' in info);
  return relatedOf(user_id, info, viewer().user_id);
}

/** Everybody around a user. */
export async function loadAudience(user_id: number, options?: CallOptions): Promise<AudienceLists> {
  const { audience } = await call<AudienceAnswer>(`api/user/audience/${segment(user_id)}`, options);
  const lists = checked(rowsOf(audience)[0], ({ invite_received }) => Array.isArray(invite_received));
  const people = <Row>(rows: Row[] | undefined) => rowsOf(rows ?? [], isUser);
  return {
    user_id,
    friends_invited: people(lists.friends_invited),
    friends_accepted: people(lists.friends_accepted),
    followers: people(lists.followers),
    followings: people(lists.followings),
    invite_received: people(lists.invite_received),
    invite_sent: people(lists.invite_sent),
    blocked: people(lists.blocked),
  };
}

/** Where the answer keeps the page of each list. */
const envelopes = {
  buddies: 'buddies',
  fans: 'fans',
  'fan-of': 'fan_of',
  'invite-received': 'invite',
  'invite-sent': 'invite',
  blocked: 'blocked',
};

type AudienceRow = {
  buddies: BuddyRow;
  fans: FanRow;
  'fan-of': FanRow;
  'invite-received': RequestRow;
  'invite-sent': RequestRow;
  blocked: FlatUserRow;
};

/** One page of the people around a user. Requests and blocks are told of the viewer alone. */
export const loadAudiencePage = <List extends keyof AudienceRow>(
  list: List,
  user_id: number,
  page: number,
  options?: CallOptions,
) =>
  loadPage<AudienceRow[List]>(`api/user/audience/${list}/${segment(user_id)}`, envelopes[list], page, {
    ...options,
    isWhole: isUser,
  });

export const loadMutedUsers = async (options?: CallOptions) =>
  rowsOf((await call<{ muted_users: FlatUserRow[] }>('api/user/get-muted-users', options)).muted_users, isUser);

export const loadMutedNumber = async (options?: CallOptions) =>
  checked((await call<{ muted_nb: number }>('api/user/get-muted-users-number', options)).muted_nb, Number.isInteger);

/** All buddies of the viewer. */
export const loadBuddies = async (options?: CallOptions) =>
  rowsOf((await call<{ buddies: FlatUserRow[] }>('api/user/get-buddies', options)).buddies, isUser);

/** People without a relation to the viewer, the best match first. */
export const loadSuggestions = async (options?: CallOptions) =>
  rowsOf((await call<{ result: BuddySuggestion[] }>('api/user/buddies-you-may-want-to-know', options)).result, isUser);

/** The same with the buddies in common; the first and the last entry are empty. */
export const loadBuddiesToKnow = async (options?: CallOptions) =>
  rowsOf((await call<{ result: BuddyToKnow[] }>('api/user/v2/buddies-to-know', options)).result);
