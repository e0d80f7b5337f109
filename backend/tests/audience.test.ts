/*
 * Checks through the API how two users relate to each other, as buddies, fans or by a block, and
 * how a user edits the own profile. Each test starts its own back end, so rows and clock changes
 * don't leak into the next one. Within a test the calls depend on the state left by those before
 * them.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { DAY } from '../core/Clock';
import { testBackend } from '../testBackend';
import { file, form } from './forms';

test('a buddy request is sent and answered once, and both users see it', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan] = [await backend.as('chloe'), await backend.as('dan')];
  // Pairs each caller with the id of the other user, so that a step needs to name just the one who
  // calls.
  const people = { chloe: [chloe, dan.id], dan: [dan, chloe.id] } as const;
  /** `relation`: the one that the calling user sees afterwards. */
  type Step = [who: 'chloe' | 'dan', method: 'post' | 'delete', path: string, success: boolean, relation: string];
  // The relation is read from the other user's details and so named from that side: after chloe's
  // request she sees `invite_received`, because dan has received it. The steps run on one state,
  // and refused ones are listed to show that they leave the relation as it was.
  const steps: Step[] = [
    ['chloe', 'post', 'request-buddy', true, 'invite_received'],
    ['chloe', 'post', 'v2/request-buddy', false, 'invite_received'],
    ['dan', 'post', 'request-buddy', false, 'invite_sent'],
    ['dan', 'delete', 'request-cancel-buddy', false, 'invite_sent'],
    ['dan', 'delete', 'delete-buddy', false, 'invite_sent'],
    ['chloe', 'post', 'approve-request-buddy', false, 'invite_received'],
    ['chloe', 'delete', 'delete-buddy', true, ''],
    ['dan', 'post', 'approve-request-buddy', false, ''],
    ['dan', 'post', 'request-buddy', true, 'invite_received'],
    ['chloe', 'post', 'refuse-buddy-invitation', true, ''],
    ['chloe', 'post', 'refuse-buddy-invitation', false, ''],
    ['chloe', 'post', 'request-buddy', true, 'invite_received'],
    ['dan', 'post', 'approve-request-buddy', true, 'friends_invited'],
    ['dan', 'post', 'approve-request-buddy', true, 'friends_invited'],
    ['dan', 'post', 'refuse-buddy-invitation', false, 'friends_invited'],
    ['chloe', 'delete', 'delete-buddy', true, ''],
  ];
  // All five lists are looked at, though two of them are never expected. The names of the filled
  // ones are joined, so a pair that is in two lists at once gives a text such as
  // "invite_sent,friends_invited" and fails.
  const relations = ['invite_sent', 'invite_received', 'friends_invited', 'friends_accepted', 'followers'];
  for (const [index, [who, method, path, success, relation]] of steps.entries()) {
    const [user, other] = people[who];
    const { body } = await user[method](`api/profile/${path}`, { user_id: other });
    const details = (await user.get(`api/profile/user-profile-details/${other}`)).body.user_profile_details;
    const shown = relations.filter((name) => details[name].length > 0).join();
    assert.deepEqual([body.success, shown], [success, relation], `step ${index}: ${who} ${path}`);
  }
  const notifications = backend
    .state()
    .notifications.filter((notification) => notification.notif_event === 'buddyAccepted');
  // Dan's approval succeeds twice in the steps above, but chloe is told once.
  assert.equal(notifications.filter((notification) => notification.notif_user === chloe.id).length, 1);
});

test('each call toggles a fan or a block, and a block hides the profile only from the blocked user', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan] = [await backend.as('chloe'), await backend.as('dan')];
  const toggle = async (path: string) => (await chloe.post(`api/profile/${path}`, { user_id: dan.id })).body;
  const relationToChloe = async () => (await dan.get(`api/profile/user-relation-info/${chloe.id}`)).body;
  /** Why chloe can't open dan's profile, and why dan can't open hers. */
  const refusals = async () => [
    (await chloe.get(`api/profile/user-profile-details/${dan.id}`)).body.type,
    (await dan.get(`api/profile/user-profile-details/${chloe.id}`)).body.type,
  ];
  // An odd number of calls, so chloe is dan's fan for the rest of the test.
  const notifications = [await toggle('fan-treatment'), await toggle('fan-treatment'), await toggle('fan-treatment')];
  assert.deepEqual(
    notifications.map((notification) => notification.notification),
    [true, false, true],
  );
  assert.deepEqual(await relationToChloe(), { is_friend: false, is_fan: false }, 'it has a direction');

  await toggle('blocked');
  // No `type` means that the profile opened: chloe, who blocks, still sees dan's.
  assert.deepEqual(await refusals(), [undefined, 'BLOCKED']);
  const audience = (await chloe.get(`api/user/audience/${chloe.id}`)).body.audience[0];
  assert.deepEqual([audience.blocked.length, audience.followings.length], [1, 1], 'the block ends nothing else');
  // Dan can read chloe's audience, but her list of blocked users comes back empty for him,
  // although it has one entry for her.
  assert.deepEqual((await dan.get(`api/user/audience/${chloe.id}`)).body.audience[0].blocked, []);
  await toggle('blocked');
  assert.deepEqual(await refusals(), [undefined, undefined]);
});

test('badges change once in 30 days, usernames are unique, and a new picture is published only on request', async (t) => {
  const backend = await testBackend(t);
  const chloe = await backend.as('chloe');
  const badges = { user_badge_goal: 'love', user_badge_business: 'arts', user_badge_hobby: 'music' };
  const choose = async (user_badge_color: string) =>
    (await chloe.put('api/user/update-badges', { ...badges, user_badge_food: 'rice', user_badge_color })).body.success;
  // The array is evaluated in order. The refused "mauve" doesn't use up the change, "red" does,
  // and "blue" comes too early.
  assert.deepEqual([await choose('mauve'), await choose('red'), await choose('blue')], [false, true, false]);
  // Exactly 30 days are enough. The clock of the back end is moved, so the test doesn't wait.
  await chloe.post('dev/clock', { ms: 30 * DAY });
  assert.equal(await choose('blue'), true);

  const edit = (body: object) => chloe.put(`api/profiles/${chloe.id}`, body);
  // Names are compared without regard to case, so "Dan" clashes with dan. The refusal covers the
  // whole edit: the town is still "Lyon" below, not "Nice".
  assert.equal((await edit({ user_username: 'Dan', user_ville: 'Nice' })).body.error, 'The nickname is already taken');
  // Chloe's own name in another case is no clash.
  await edit({ user_username: 'Chloe', prof_title: 'Bonjour' });
  const { data } = (await chloe.get('api/user/edit-profile')).body;
  assert.deepEqual([data.user_username, data.user_ville, data.profile.prof_title], ['Chloe', 'Lyon', 'Bonjour']);

  const picture = (publish: string, caption: string) =>
    chloe.post('api/users/profile-image', form({ image: file('photos/owl.jpg'), caption, publish }));
  // The first picture isn't published, so the list below has a single opinion, with the caption of
  // the second.
  await picture('0', 'null');
  await picture('1', 'Une chouette');
  const { opinions } = (await chloe.get(`api/profile/user-profile-opinions/${chloe.id}?page=1`)).body;
  assert.deepEqual(
    opinions.data.map((opinion: Record<string, unknown>) => [
      opinion.sond_activity,
      opinion.sond_caption,
      opinion.sond_type,
    ]),
    [['UPDATE_PROFILE_PICTURE', 'Une chouette', 'image']],
  );
});
