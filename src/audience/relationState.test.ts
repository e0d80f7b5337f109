import { type BuddyState, buddyState, isFan, relationsFromInfo, withBuddyState, withFan } from './relationState';

const me = 1;
const stranger = withBuddyState(relationsFromInfo(5, { is_friend: false, is_fan: false }, me), 'none', me);
const relation = [{ user_id: me }] as never;

it.each<[BuddyState, object]>([
  ['none', {}],
  ['requestSent', { invite_received: relation }],
  ['requestReceived', { invite_sent: relation }],
  ['buddies', { friends_invited: relation }],
  ['buddies', { friends_accepted: relation }],
  ['buddies', { friends_accepted: relation, invite_received: relation, invite_sent: relation }],
  ['requestReceived', { invite_received: relation, invite_sent: relation }],
])('the state is "%s" with the relations %j', (state, lists) => {
  expect(buddyState({ ...stranger, ...lists })).toBe(state);
});

it('sets a state that is read back, and returns the same object if nothing changes', () => {
  for (const state of ['requestSent', 'requestReceived', 'buddies', 'none'] as const) {
    const changed = withBuddyState(withFan({ ...stranger, invite_sent: relation }, true, me), state, me);
    expect({ state: buddyState(changed), isFan: isFan(changed) }).toEqual({ state, isFan: true });
    expect(withBuddyState(changed, state, me)).toBe(changed);
    expect(withFan(changed, true, me)).toBe(changed);
  }
  // The request contains its sender and receiver.
  expect(withBuddyState(stranger, 'requestSent', me).invite_received[0]?.pivot).toMatchObject({
    budd_sender: me,
    budd_receiver: 5,
  });
});
