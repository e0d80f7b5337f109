import { type BuddyState, buddyState, isFan, relationsFromInfo, withBuddyState, withFan } from './relationState';

const me = 1;
const nobody = withBuddyState(relationsFromInfo(5, { is_friend: false, is_fan: false }, me), 'none', me);
const one = [{ user_id: me }] as never;

it.each<[BuddyState, object]>([
  ['none', {}],
  ['requestSent', { invite_received: one }],
  ['requestReceived', { invite_sent: one }],
  ['buddies', { friends_invited: one }],
  ['buddies', { friends_accepted: one }],
  ['buddies', { friends_accepted: one, invite_received: one, invite_sent: one }],
  ['requestReceived', { invite_received: one, invite_sent: one }],
])('reads "%s" from %j', (state, lists) => {
  expect(buddyState({ ...nobody, ...lists })).toBe(state);
});

it('records a change so that it reads the same, and nothing where it holds already', () => {
  for (const state of ['requestSent', 'requestReceived', 'buddies', 'none'] as const) {
    const changed = withBuddyState(withFan({ ...nobody, invite_sent: one }, true, me), state, me);
    expect([buddyState(changed), isFan(changed)]).toEqual([state, true]);
    expect(withBuddyState(changed, state, me)).toBe(changed);
    expect(withFan(changed, true, me)).toBe(changed);
  }
  // Who asked whom is told by the request itself.
  expect(withBuddyState(nobody, 'requestSent', me).invite_received[0]?.pivot).toMatchObject({
    budd_sender: me,
    budd_receiver: 5,
  });
});
