import assert from 'node:assert/strict';
import { test } from 'node:test';
import { notify } from '../core/notify';
import { testBackend } from '../testBackend';

test('a notification is new until a page has contained it and the app has confirmed it', async (t) => {
  const backend = await testBackend(t);
  const [chloe, awa] = [await backend.as('chloe'), await backend.as('awa')];
  const count = async () => Number((await chloe.get('api/unread_notifs_count')).body.notifications);
  const state = backend.state();
  for (let number = 0; number < 21; number++) notify(state, 'buddyRequest', { from: awa.id, to: chloe.id });

  const page = (await chloe.get('api/paginated_notifs?page=1')).body.notifications;
  assert.deepEqual([page.data.length, page.prev_page_url], [20, null]);
  assert.equal(page.next_page_url, `${backend.url}/api/paginated_notifs?page=2`);
  assert.equal(page.data[0].notif_content_fr, 'Awa Koné vous a envoyé une demande de pote.');

  notify(state, 'fan', { from: awa.id, to: chloe.id });
  await chloe.post('api/confirm-notifications', {});
  const remaining = (await chloe.get('api/unread_notifs')).body.notifications;
  assert.deepEqual(
    remaining.map((row: { notif_type: number; notif_content_en: string }) => row.notif_content_en),
    ['Awa Koné sent you a friend request.', 'Awa Koné has become your fan.'],
  );

  await chloe.put(`api/notifications/${remaining[0].notif_id}`, {});
  assert.equal((await awa.put(`api/notifications/${remaining[1].notif_id}`, {})).status, 404);
  assert.equal((await chloe.get('api/unread_notifs')).body.notifications[0].notif_local_state, 1);

  state.blocks.add(chloe.id, awa.id);
  notify(state, 'fan', { from: awa.id, to: chloe.id });
  notify(state, 'fan', { from: chloe.id, to: chloe.id });
  assert.equal(await count(), 2);
});
