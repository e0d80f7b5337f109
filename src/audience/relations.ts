import { isGoneOrForbidden, isRefused } from '@/core/api/ApiFailure';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { createOptimisticUpdater } from '@/core/cache/optimisticUpdater';
import { patchWhere } from '@/core/cache/patchers';
import type { FanTreatmentAnswer } from '@/core/records/audience';
import { session } from '@/core/session/session';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { type BuddyCalls, buddyTransitions } from './buddyCalls';
import { changedElsewhere, changeRelation, pushToUser } from './changeRelation';
import type { ListName } from './audienceLists';
import { loadRelated, relationKey } from './loadRelations';
import { addToOwnList, removeFromOwnList } from './ownLists';
import {
  type BuddyState,
  buddyState,
  isBuddy,
  isFan,
  RELATIONS,
  type UserWithSomeRelations,
  type UserWithRelations,
  withBuddyState,
  withFan,
} from './relationState';

/** Stories have a `user_id` too, and `AudienceLists` has fields with the names of the relations. */
const hasRelations = (record: object) => 'followers' in record && !('followings' in record);

/** Copies the relations of a loaded profile to the user's other records, such as the one of a suggestion card. */
export function updateRelationsEverywhere(user: UserWithRelations) {
  const relations = Object.fromEntries(RELATIONS.map((relation) => [relation, user[relation]]));
  patchWhere((record) => record.user_id === user.user_id && hasRelations(record), relations);
}

const changeUser = createOptimisticUpdater<UserWithSomeRelations>({
  idField: 'user_id',
  matches: hasRelations,
  async load(user) {
    const related = await loadRelated(user);
    // A lookup that failed along with the change would hide the plus for good, as if the viewer had become a fan.
    for (const queryKey of [relationKey(user.user_id), audienceKeys.whole(session.state().user.user_id)]) {
      void queryClient.invalidateQueries({ queryKey, predicate: ({ state }) => !!state.error });
    }
    return related;
  },
});

/** Shown at once wherever that user stands; the last of several presses counts. A failure takes it back, and is told. */
export function changeFan(user: UserWithSomeRelations, fan: boolean, onFailure = showDefaultFailure) {
  const { user_id } = user;
  const { user_id: me } = session.state().user;
  let isToBeTold = fan; // unless the answer says otherwise
  return changeUser(user, {
    dedupeKey: 'fan',
    optimisticUpdate: (row) => withFan(row, fan, me),
    // The call turns the relation over, whichever way it stands: so there is no other way to it than this one.
    send: async (row) => {
      isToBeTold = (await changeRelation<FanTreatmentAnswer>('POST', 'fan-treatment', user_id)).notification;
      // The answer tells whether to push, not how the two stand now. A load that fails says nothing of the change.
      const now = await loadRelated(row).catch(() => undefined);
      // It stood the other way, and the call has made it what was shown before the press.
      if (now && isFan(now) !== fan) throw changedElsewhere();
      return now;
    },
    onDone() {
      if (isToBeTold) pushToUser(user_id, 'est devenu votre fan.', 'has become your fan.');
      if (fan) addToOwnList('fan-of', user);
      else removeFromOwnList('fan-of', user_id);
    },
    onFailure,
  });
}

/** There is no use in trying again what was accepted, refused or withdrawn meanwhile. */
export function showRequestGone(failure: unknown) {
  if (!isGoneOrForbidden(failure)) return showDefaultFailure(failure);
  const isGone = inLanguage("Cette demande n'est plus disponible.", 'This request is no longer available.');
  showAlert(text('opinion:sorry'), isGone);
}

/** Whoever is refused a request has perhaps got one at the same time. */
async function tellUnasked(user: UserWithSomeRelations, failure: unknown) {
  const now = isRefused(failure) ? await loadRelated(user).catch(() => undefined) : undefined;
  if (!now || buddyState(now) !== 'requestReceived') return showDefaultFailure(failure);
  showAlert(
    '',
    inLanguage(
      'Cette personne vous a envoyé une demande au même moment : vous pouvez l’accepter.',
      'This person has sent you a request at the same time: you can accept it.',
    ),
  );
}

/** How `changeBuddy` tells that it has failed. */
export const buddyFailureDialog = (user: UserWithSomeRelations, state: BuddyState) => (failure: unknown) =>
  state === 'requestSent' ? void tellUnasked(user, failure) : showRequestGone(failure);

/** The viewer's list that holds a user in each state. */
const LISTS: Partial<Record<BuddyState, ListName>> = {
  buddies: 'buddies',
  requestReceived: 'invite-received',
  requestSent: 'invite-sent',
};

/**
 * Asks, withdraws, accepts, refuses or ends, whichever leads to `state`. Shown and taken back as `changeFan` is. The
 * profile passes `{ ask: requestBuddyFromProfile }`.
 */
export function changeBuddy(
  user: UserWithRelations,
  state: BuddyState,
  onFailure = buddyFailureDialog(user, state),
  ownWays: Partial<BuddyCalls> = {},
) {
  const { user_id } = user;
  const { user_id: me } = session.state().user;
  let from = buddyState(user);
  const way = () => buddyTransitions(ownWays)[from][state];
  return changeUser(user, {
    dedupeKey: 'buddy',
    optimisticUpdate: (row) => withBuddyState(row, state, me),
    send: async (row) => {
      from = buddyState({ ...user, ...row });
      // Whoever withdraws or refuses a request that has been accepted meanwhile does not mean to lose a buddy.
      if (!way() || (from === 'buddies' && !isBuddy(user))) throw changedElsewhere();
      await way()!.send(user_id);
    },
    onDone() {
      way()?.push?.(user_id);
      const [left, joined] = [LISTS[from], LISTS[state]];
      if (left) removeFromOwnList(left, user_id);
      if (joined) addToOwnList(joined, user);
    },
    onFailure,
  });
}
