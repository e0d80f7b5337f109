import { withShortTimeout } from '@/core/api/polling';
import { fullName } from '@/core/people/person';
import { sendPushToUser } from '@/core/push/sendPushToUser';
import { session } from '@/core/session/session';
import { changedElsewhere, changeRelation, pushToUser } from './changeRelation';
import { loadRelation } from './loadRelations';
import { type BuddyState, isBuddy } from './relationState';

/** A call that leads to another state, and the push that follows it. */
type BuddyCall = { send: (user_id: number) => Promise<unknown>; push?: (user_id: number) => void };

const requestBuddy: BuddyCall = {
  send: (user_id) => changeRelation('POST', 'request-buddy', user_id),
  push: (user_id) => pushToUser(user_id, 'vous a envoyé une demande de pote.', 'sent you a friend request.'),
};

/** From the profile: without a push. */
export const requestBuddyFromProfile: BuddyCall = {
  send: (user_id) => changeRelation('POST', 'v2/request-buddy', user_id),
};

const cancelBuddyRequest: BuddyCall = { send: (user_id) => changeRelation('DELETE', 'request-cancel-buddy', user_id) };

/** From a search: without a push. */
export const approveBuddyQuietly: BuddyCall = {
  send: (user_id) => changeRelation('POST', 'approve-request-buddy', user_id),
};

export const approveBuddy: BuddyCall = {
  ...approveBuddyQuietly,
  push: (user_id) => pushToUser(user_id, 'a accepté votre demande.', 'accepted your request.'),
};

export const refuseBuddy: BuddyCall = { send: (user_id) => changeRelation('POST', 'refuse-buddy-invitation', user_id) };

const deleteBuddy: BuddyCall = { send: (user_id) => changeRelation('DELETE', 'delete-buddy', user_id) };

/** The calls in which screens differ. */
export type BuddyCalls = Record<'ask' | 'withdraw' | 'accept', BuddyCall>;

/** The call that leads from one state to another; there is none between the others. */
export const buddyTransitions = ({
  ask = requestBuddy,
  withdraw = cancelBuddyRequest,
  accept = approveBuddy,
}: Partial<BuddyCalls>): Record<BuddyState, { [To in BuddyState]?: BuddyCall }> => ({
  none: { requestSent: ask },
  requestSent: { none: withdraw },
  requestReceived: { buddies: accept, none: refuseBuddy },
  buddies: { none: deleteBuddy },
});

/** The carousel's pushes have words of their own, in French for everybody, and lead nowhere. */
export const carouselCalls: BuddyCalls = {
  ask: {
    ...requestBuddy,
    push(user_id) {
      const title = `${fullName(session.state().user)} a vu votre profil`;
      void sendPushToUser(user_id, () => ({ title, body: 'une demande de pote vous a été envoyé.' }));
    },
  },
  withdraw: {
    // This call would also end what has become a relation meanwhile. Where that can't be told, the other one leaves.
    async send(user_id) {
      const relation = await withShortTimeout(loadRelation(user_id)).catch(() => undefined);
      if (relation && isBuddy(relation)) throw changedElsewhere();
      await (relation ? deleteBuddy : cancelBuddyRequest).send(user_id);
    },
  },
  accept: {
    ...approveBuddyQuietly,
    push(user_id) {
      const title = `${fullName(session.state().user)} est devenu votre ami.`;
      void sendPushToUser(user_id, () => ({ title, body: '' }));
    },
  },
};
