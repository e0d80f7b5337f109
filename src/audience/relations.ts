import { lines } from '@/async/lines';
import { ApiFailure, isNotThere, isRefused, isUnsure } from '@/core/api/ApiFailure';
import { briefly, once } from '@/core/api/once';
import { findInPages, loadPage } from '@/core/api/pages';
import { call, type CallOptions } from '@/core/api/call';
import { checked, isUser, rowsOf } from '@/core/api/checks';
import { segment } from '@/core/api/segment';
import { audienceKeys, profileKeys, storiesListKeys } from '@/core/cache/keys';
import { outdateFeeds } from '@/core/cache/outdateFeeds';
import { queryClient } from '@/core/cache/queryClient';
import { removeOpinionsOf } from '@/core/cache/removeOpinion';
import { roadFor } from '@/core/cache/road';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import type { AudienceAnswer, AudienceLists, FanTreatmentAnswer, RelationInfo } from '@/core/records/audience';
import type { AnyUserRow, FlatUserRow, ProfileDetailsAnswer } from '@/core/records/profile';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import type { ListName } from './listsOf';
import { putOn, reloadLists, takeOff } from './ownLists';
import {
  type BuddyState,
  buddyState,
  detailsOf,
  isBuddy,
  isFan,
  type PartlyRelated,
  type Related,
  relatedIn,
  relatedOf,
  RELATIONS,
  withBuddyState,
  withFan,
} from './relationState';
import { tellFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';

// How the viewer and other users stand to each other: every call that changes or reads it.

const viewer = () => session.state().user;

const changedElsewhere = () => new ApiFailure('refused', 'Changed elsewhere');

export const relationKey = (user_id: number) => ['relation', user_id] as const;

/** Whatever comes of it, whoever shows the two asks again. */
async function change<Answer>(method: 'POST' | 'DELETE', name: string, user_id: number) {
  try {
    return await call<Answer>(`api/profile/${name}`, { method, body: { user_id } });
  } finally {
    void queryClient.invalidateQueries({ queryKey: relationKey(user_id) });
    reloadLists(user_id);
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

/** A call that leads to another state, and the push that follows it. */
type Way = { send: (user_id: number) => Promise<unknown>; push?: (user_id: number) => void };

const requestBuddy: Way = {
  send: (user_id) => change('POST', 'request-buddy', user_id),
  push: (user_id) => tell(user_id, 'vous a envoyé une demande de pote.', 'sent you a friend request.'),
};

/** From the profile: without a push. */
export const requestBuddyFromProfile: Way = { send: (user_id) => change('POST', 'v2/request-buddy', user_id) };

const cancelBuddyRequest: Way = { send: (user_id) => change('DELETE', 'request-cancel-buddy', user_id) };

/** From a search: without a push. */
export const approveBuddyQuietly: Way = { send: (user_id) => change('POST', 'approve-request-buddy', user_id) };

export const approveBuddy: Way = {
  ...approveBuddyQuietly,
  push: (user_id) => tell(user_id, 'a accepté votre demande.', 'accepted your request.'),
};

export const refuseBuddy: Way = { send: (user_id) => change('POST', 'refuse-buddy-invitation', user_id) };

const deleteBuddy: Way = { send: (user_id) => change('DELETE', 'delete-buddy', user_id) };

/** All whom the viewer has muted. */
export async function loadMuted(options?: CallOptions) {
  const answer = await call<{ muted_users: AnyUserRow[] }>('api/user/get-muted-users', { ...options, bare: true });
  return rowsOf(answer.muted_users, isUser);
}

const isAmong = (people: { user_id: number }[], user_id: number) => people.some((row) => row.user_id === user_id);

export const mute = (user_id: number) =>
  once(
    () => change('POST', 'mute', user_id),
    async () => isAmong(await loadMuted(), user_id),
    { mayBeSo: true },
  )
    .then(() => removeOpinionsOf(user_id, false))
    .finally(outdateFeeds);

export const unmute = (user_id: number) =>
  once(
    () => change('POST', 'unmute', user_id),
    async () => !isAmong(await loadMuted(), user_id),
    { mayBeSo: true },
  )
    .then(() => takeOff('muted', user_id))
    .finally(outdateFeeds);

const isBlocked = async (user_id: number) =>
  !!(await findInPages(
    (page) =>
      loadPage<AnyUserRow>(`api/user/audience/blocked/${segment(viewer().user_id)}`, 'blocked', page, {
        isWhole: isUser,
      }),
    (row) => row.user_id === user_id,
  ));

const blockChanges = perSession(lines);
/** Nobody knows how these stand to the viewer since an answer was lost. */
const unknownBlocks = perSession(() => new Set<number>());

/**
 * The back end's one call turns a block over, whichever way it stands: so it is asked first, and only in turn. Where it
 * can't tell, it stands as the user sees it, and is asked once more afterwards.
 */
const setBlocked = (user_id: number, blocked: boolean, signal?: AbortSignal) =>
  blockChanges()(user_id, async () => {
    const unknown = unknownBlocks();
    const isSo = async () => (await isBlocked(user_id)) === blocked;
    const turnOver = () =>
      once(() => change('POST', 'blocked', user_id), isSo)
        .catch((failure: unknown) => {
          if (isUnsure(failure)) unknown.add(user_id);
          throw failure;
        })
        .finally(outdateFeeds);
    const wasSo = await (unknown.has(user_id) ? isSo() : briefly(isSo()).catch(() => undefined));
    if (signal?.aborted) throw new ApiFailure('aborted', 'Called off');
    if (!wasSo) await turnOver();
    if (wasSo === undefined && !(await briefly(isSo()).catch(() => true))) await turnOver();
    unknown.delete(user_id);
    if (blocked) removeOpinionsOf(user_id, true);
    else takeOff('blocked', user_id);
    for (const queryKey of [profileKeys.buddiesYouKnow, audienceKeys.buddiesToKnow, storiesListKeys.Stories]) {
      void queryClient.invalidateQueries({ queryKey });
    }
  });

/** Never unblocks, however often it is called. Rejects when it has failed, or was called off before it left. */
export const block = (user_id: number, signal?: AbortSignal) => setBlocked(user_id, true, signal);

export const unblock = (user_id: number) => setBlocked(user_id, false);

const COUNTS = ['followers_count', 'friends_invited_count', 'friends_accepted_count'] as const;

/** All relations and their counts. A profile that is closed to the viewer tells none: the viewer's own lists do. */
async function loadRelated({ user_id }: PartlyRelated): Promise<Related> {
  try {
    const details = detailsOf(await call<ProfileDetailsAnswer>(`api/profile/user-profile-details/${segment(user_id)}`));
    const lists = RELATIONS.map((list) => [list, details[list]] as const);
    if (!lists.every(([, rows]) => Array.isArray(rows))) throw new ApiFailure('incomplete', 'Answer without relations');
    const counts = COUNTS.filter((count) => count in details).map((count) => [count, details[count]] as const);
    return Object.fromEntries([['user_id', user_id], ...lists, ...counts]) as Related;
  } catch (failure) {
    if (!isRefused(failure)) throw failure;
    void queryClient.invalidateQueries({ queryKey: profileKeys.userProfile(user_id) }); // where it is open, it says why
    return relatedIn(await getAudience(viewer().user_id), user_id);
  }
}

const changeUser = roadFor<PartlyRelated>({
  idField: 'user_id',
  // Stories name a user too, and the lists of a user's audience bear the names of the relations.
  isOne: (record) => 'followers' in record && !('followings' in record),
  async load(user) {
    const related = await loadRelated(user);
    // A lookup that failed along with the change would hide the plus for good, as if the viewer had become a fan.
    for (const queryKey of [relationKey(user.user_id), audienceKeys.whole(viewer().user_id)]) {
      void queryClient.invalidateQueries({ queryKey, predicate: ({ state }) => !!state.error });
    }
    return related;
  },
});

/** Shown at once wherever that user stands; the last of several presses counts. A failure takes it back, and is told. */
export function changeFan(user: PartlyRelated, fan: boolean, onFailure = tellFailure) {
  const { user_id } = user;
  const { user_id: me } = viewer();
  let isToBeTold = fan; // unless the answer says otherwise
  return changeUser(user, {
    what: 'fan',
    guess: (row) => withFan(row, fan, me),
    // The call turns the relation over, whichever way it stands: so there is no other way to it than this one.
    send: async (row) => {
      isToBeTold = (await change<FanTreatmentAnswer>('POST', 'fan-treatment', user_id)).notification;
      // The answer tells whether to push, not how the two stand now. A load that fails says nothing of the change.
      const now = await loadRelated(row).catch(() => undefined);
      // It stood the other way, and the call has made it what was shown before the press.
      if (now && isFan(now) !== fan) throw changedElsewhere();
      return now;
    },
    onDone() {
      if (isToBeTold) tell(user_id, 'est devenu votre fan.', 'has become your fan.');
      if (fan) putOn('fan-of', user);
      else takeOff('fan-of', user_id);
    },
    onFailure,
  });
}

/** There is no use in trying again what was accepted, refused or withdrawn meanwhile. */
export function tellUnchanged(failure: unknown) {
  if (!isNotThere(failure)) return tellFailure(failure);
  const isGone = inLanguage("Cette demande n'est plus disponible.", 'This request is no longer available.');
  showAlert(text('opinion:sorry'), isGone);
}

/** Whoever is refused a request has perhaps got one at the same time. */
async function tellUnasked(user: PartlyRelated, failure: unknown) {
  const now = isRefused(failure) ? await loadRelated(user).catch(() => undefined) : undefined;
  if (!now || buddyState(now) !== 'asks') return tellFailure(failure);
  showAlert(
    '',
    inLanguage(
      'Cette personne vous a envoyé une demande au même moment : vous pouvez l’accepter.',
      'This person has sent you a request at the same time: you can accept it.',
    ),
  );
}

/** How `changeBuddy` tells that it has failed. */
export const tellUnrelated = (user: PartlyRelated, state: BuddyState) => (failure: unknown) =>
  state === 'asked' ? void tellUnasked(user, failure) : tellUnchanged(failure);

/** The calls in which screens differ. */
export type Ways = Record<'ask' | 'withdraw' | 'accept', Way>;

/** The call that leads from one state to another; there is none between the others. */
const ways = ({
  ask = requestBuddy,
  withdraw = cancelBuddyRequest,
  accept = approveBuddy,
}: Partial<Ways>): Record<BuddyState, { [To in BuddyState]?: Way }> => ({
  none: { asked: ask },
  asked: { none: withdraw },
  asks: { buddies: accept, none: refuseBuddy },
  buddies: { none: deleteBuddy },
});

/** The carousel's pushes have words of their own, in French for everybody, and lead nowhere. */
export const carouselWays: Ways = {
  ask: {
    ...requestBuddy,
    push(user_id) {
      const title = `${fullName(viewer())} a vu votre profil`;
      void sendPushToUser(user_id, () => ({ title, body: 'une demande de pote vous a été envoyé.' }));
    },
  },
  withdraw: {
    // This call would also end what has become a relation meanwhile. Where that can't be told, the other one leaves.
    async send(user_id) {
      const relation = await briefly(loadRelation(user_id)).catch(() => undefined);
      if (relation && isBuddy(relation)) throw changedElsewhere();
      await (relation ? deleteBuddy : cancelBuddyRequest).send(user_id);
    },
  },
  accept: {
    ...approveBuddyQuietly,
    push(user_id) {
      const title = `${fullName(viewer())} est devenu votre ami.`;
      void sendPushToUser(user_id, () => ({ title, body: '' }));
    },
  },
};

/** The viewer's list that holds a user in each state. */
const LISTS: Partial<Record<BuddyState, ListName>> = {
  buddies: 'buddies',
  asks: 'invite-received',
  asked: 'invite-sent',
};

/**
 * Asks, withdraws, accepts, refuses or ends, whichever leads to `state`. Shown and taken back as `changeFan` is. The
 * profile passes `{ ask: requestBuddyFromProfile }`.
 */
export function changeBuddy(
  user: Related,
  state: BuddyState,
  onFailure = tellUnrelated(user, state),
  ownWays: Partial<Ways> = {},
) {
  const { user_id } = user;
  const { user_id: me } = viewer();
  let from = buddyState(user);
  const way = () => ways(ownWays)[from][state];
  return changeUser(user, {
    what: 'buddy',
    guess: (row) => withBuddyState(row, state, me),
    send: async (row) => {
      from = buddyState({ ...user, ...row });
      // Whoever withdraws or refuses a request that has been accepted meanwhile does not mean to lose a buddy.
      if (!way() || (from === 'buddies' && !isBuddy(user))) throw changedElsewhere();
      await way()!.send(user_id);
    },
    onDone() {
      way()?.push?.(user_id);
      const [left, joined] = [LISTS[from], LISTS[state]];
      if (left) takeOff(left, user_id);
      if (joined) putOn(joined, user);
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
export async function getAudience(user_id: number, options?: CallOptions): Promise<AudienceLists> {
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

/** All buddies of the viewer. */
export const loadBuddies = async (options?: CallOptions) =>
  rowsOf((await call<{ buddies: FlatUserRow[] }>('api/user/get-buddies', options)).buddies, isUser);
