import type { BuddyRow, FanRow, RelationInfo } from '@/core/records/audience';
import { refuse } from '../core/answers';
import { notify } from '../core/notify';
import type { Pair } from '../core/Pairs';
import { routes, type Call } from '../core/routes';
import type { StoredBuddy, StoredUser } from '../rows/people';
import {
  audienceLists,
  buddiesToKnow,
  buddyRowsOf,
  MAX_SUGGESTIONS,
  relationRow,
  strangers,
  suggestion,
} from '../views/audience';
import { areBuddies, buddyBetween, buddyPivot, flatUserRow, isShown, otherOf, userOf } from '../views/people';

export default routes({
  'POST api/profile/request-buddy': (call) => requestBuddy(call),
  'POST api/profile/v2/request-buddy': (call) => requestBuddy(call),

  'DELETE api/profile/request-cancel-buddy': (call) => {
    const [row, other] = relationTo(call);
    if (!row || !isRequestTo(other, row)) refuse();
    call.state.buddies.remove(row);
  },

  'POST api/profile/approve-request-buddy': (call) => {
    const [row, other] = relationTo(call);
    if (row?.budd_state === 1) return; // a repeated request after a lost answer
    if (row?.budd_sender !== other.user_id) refuse();
    row.budd_state = 1;
    row.budd_response_date = call.state.clock.now();
    notify(call.state, 'buddyAccepted', { from: call.viewer.user_id, to: other.user_id });
  },

  'POST api/profile/refuse-buddy-invitation': (call) => {
    const [row] = relationTo(call);
    if (!row || !isRequestTo(call.viewer, row)) refuse();
    call.state.buddies.remove(row);
  },

  // Also for a request that the viewer has sent. A received one needs `refuse-buddy-invitation`.
  'DELETE api/profile/delete-buddy': (call) => {
    const [row] = relationTo(call);
    if (!row || isRequestTo(call.viewer, row)) refuse();
    call.state.buddies.remove(row);
  },

  'POST api/profile/fan-treatment': (call) => {
    const [from, to] = [call.viewer.user_id, otherUser(call).user_id];
    const isFan = call.state.fans.toggle(from, to);
    if (isFan) notify(call.state, 'fan', { from, to });
    return { notification: isFan };
  },

  'POST api/profile/blocked': (call) => {
    call.state.blocks.toggle(call.viewer.user_id, otherUser(call).user_id);
  },
  'POST api/profile/mute': (call) => call.state.mutes.add(call.viewer.user_id, otherUser(call).user_id),
  'POST api/profile/unmute': (call) => {
    call.state.mutes.remove(call.viewer.user_id, otherUser(call).user_id);
  },

  'GET api/profile/user-relation-info/{user_id} noSuccessFlag': (call) => {
    const [me, id] = [call.viewer.user_id, idOf(call)];
    const info: RelationInfo = { is_friend: areBuddies(call.state, me, id), is_fan: call.state.fans.has(me, id) };
    return info;
  },

  'GET api/user/audience/{user_id}': (call) => ({ audience: [audienceLists(call, idOf(call))] }),

  'GET api/user/audience/buddies/{user_id} noSuccessFlag': (call) => {
    const id = idOf(call);
    const show = (row: StoredBuddy): BuddyRow => ({
      ...flatUserRow(call, otherOf(row, id)),
      pivot: buddyPivot(row),
    });
    return { buddies: call.page(buddyRowsOf(call, id, 'buddies').reverse(), show) };
  },
  'GET api/user/audience/fans/{user_id} noSuccessFlag': (call) => ({
    fans: fanPage(call, call.state.fans.to(idOf(call)), 'from'),
  }),
  'GET api/user/audience/fan-of/{user_id} noSuccessFlag': (call) => ({
    fan_of: fanPage(call, call.state.fans.from(idOf(call)), 'to'),
  }),

  'GET api/user/audience/invite-received/{user_id} noSuccessFlag': (call) => ({
    invite: requestPage(call, 'received'),
  }),
  'GET api/user/audience/invite-sent/{user_id} noSuccessFlag': (call) => ({ invite: requestPage(call, 'sent') }),
  'GET api/user/audience/blocked/{user_id} noSuccessFlag': (call) => {
    const blocked = call.state.blocks.from(idOf(call)).filter(({ to }) => isShown(call, to));
    const visible = isOwn(call) ? blocked.reverse() : [];
    return { blocked: call.page(visible, ({ to }) => flatUserRow(call, to)) };
  },

  'GET api/user/get-muted-users noSuccessFlag': (call) => ({
    muted_users: mutedBy(call).map((id) => flatUserRow(call, id)),
  }),
  'GET api/user/get-muted-users-number noSuccessFlag': (call) => ({ muted_nb: String(mutedBy(call).length) }),

  'GET api/user/get-buddies noSuccessFlag': (call) => ({
    buddies: buddyRowsOf(call, call.viewer.user_id, 'buddies')
      .reverse()
      .map((row) => flatUserRow(call, otherOf(row, call.viewer.user_id))),
  }),

  'GET api/user/buddies-you-may-want-to-know': (call) => ({
    result: strangers(call)
      .slice(0, MAX_SUGGESTIONS)
      .map(({ user_id }) => suggestion(call, user_id)),
  }),
  'GET api/user/v2/buddies-to-know': (call) => ({ result: buddiesToKnow(call) }),
});

/** The user in the body. Refuses the viewer, since relations need two users. */
function otherUser({ state, viewer, body }: Call): StoredUser {
  const other = userOf(state, body.int('user_id'));
  return other === viewer ? refuse() : other;
}

/** The buddy relation or request between the viewer and the user in the body, if there is one, and this user. */
function relationTo(call: Call) {
  const other = otherUser(call);
  return [buddyBetween(call.state, call.viewer.user_id, other.user_id), other] as const;
}

/** The row is a buddy request that this user has not answered yet. */
function isRequestTo(user: StoredUser, row: StoredBuddy): boolean {
  return row.budd_state === 0 && row.budd_receiver === user.user_id;
}

function requestBuddy(call: Call): void {
  const [row, other] = relationTo(call);
  if (row) refuse();
  const { state, viewer } = call;
  const now = state.clock.now();
  state.buddies.insert({
    budd_sender: viewer.user_id,
    budd_receiver: other.user_id,
    budd_state: 0,
    budd_send_date: now,
    budd_received_date: now,
    budd_response_date: null,
  });
  notify(state, 'buddyRequest', { from: viewer.user_id, to: other.user_id });
}

type UserCall = Call<'{user_id}'>;

function idOf({ state, path }: UserCall): number {
  return userOf(state, path.user_id).user_id;
}

function isOwn({ path, viewer }: UserCall): boolean {
  return path.user_id === viewer.user_id;
}

/** The users on one side of the pairs, newest first. */
function fanPage(call: Call, pairs: Pair[], side: 'from' | 'to') {
  const shown = pairs.filter((pair) => isShown(call, pair[side])).reverse();
  return call.page(shown, (pair): FanRow => ({ ...flatUserRow(call, pair[side]), pivot: { fan_created: pair.at } }));
}

/** For another user than the viewer, the page is empty: requests are private. */
function requestPage(call: UserCall, which: 'received' | 'sent') {
  const id = idOf(call);
  const rows = isOwn(call) ? buddyRowsOf(call, id, which).reverse() : [];
  return call.page(rows, (row) => relationRow(call, row, id));
}

function mutedBy(call: Call): number[] {
  const muted = call.state.mutes.from(call.viewer.user_id).map(({ to }) => to);
  return muted.filter((id) => isShown(call, id)).reverse();
}
