import { isGoneOrForbidden, isRefused } from '@/core/api/ApiFailure';
import { audienceKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { createOptimisticUpdater } from '@/core/cache/road';
import type { FanTreatmentAnswer } from '@/core/records/audience';
import { session } from '@/core/session/session';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { type Ways, ways } from './buddyWays';
import { changedElsewhere, changeRelation, tellOther } from './changeRelation';
import type { ListName } from './listsOf';
import { loadRelated, relationKey } from './loadRelations';
import { putOn, takeOff } from './ownLists';
import {
  type BuddyState,
  buddyState,
  isBuddy,
  isFan,
  type PartlyRelated,
  type Related,
  withBuddyState,
  withFan,
} from './relationState';

const changeUser = createOptimisticUpdater<PartlyRelated>({
  idField: 'user_id',
  // Stories name a user too, and the lists of a user's audience bear the names of the relations.
  isOne: (record) => 'followers' in record && !('followings' in record),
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
export function changeFan(user: PartlyRelated, fan: boolean, onFailure = showDefaultFailure) {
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
      if (isToBeTold) tellOther(user_id, 'est devenu votre fan.', 'has become your fan.');
      if (fan) putOn('fan-of', user);
      else takeOff('fan-of', user_id);
    },
    onFailure,
  });
}

/** There is no use in trying again what was accepted, refused or withdrawn meanwhile. */
export function tellUnchanged(failure: unknown) {
  if (!isGoneOrForbidden(failure)) return showDefaultFailure(failure);
  const isGone = inLanguage("Cette demande n'est plus disponible.", 'This request is no longer available.');
  showAlert(text('opinion:sorry'), isGone);
}

/** Whoever is refused a request has perhaps got one at the same time. */
async function tellUnasked(user: PartlyRelated, failure: unknown) {
  const now = isRefused(failure) ? await loadRelated(user).catch(() => undefined) : undefined;
  if (!now || buddyState(now) !== 'asks') return showDefaultFailure(failure);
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
  const { user_id: me } = session.state().user;
  let from = buddyState(user);
  const way = () => ways(ownWays)[from][state];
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
      if (left) takeOff(left, user_id);
      if (joined) putOn(joined, user);
    },
    onFailure,
  });
}
