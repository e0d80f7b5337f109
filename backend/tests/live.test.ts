import assert from 'node:assert/strict';
import { once } from 'node:events';
import { test } from 'node:test';
import Pusher from 'pusher-js';
import { testBackend } from '../testBackend';

test('pusher-js receives the events of its user, and connects again after a fault', async (t) => {
  const backend = await testBackend(t);
  const awa = await backend.as('awa');
  const pusher = new Pusher('any-key', {
    wsHost: '127.0.0.1',
    wsPort: backend.livePort,
    forceTLS: false,
    enabledTransports: ['ws'],
    cluster: '',
  });
  t.after(() => pusher.disconnect());
  const states = new EventTarget();
  pusher.connection.bind('state_change', ({ current }: { current: string }) =>
    states.dispatchEvent(new Event(current)),
  );
  const channel = pusher.subscribe('Vokari.Models.User.1');
  await new Promise((done) => channel.bind('pusher:subscription_succeeded', done));

  const received = new Promise((done) => channel.bind('ReadOneToOneConversation', done));
  const { live } = backend.state();
  // The first event is for another user, whose channel has a similar name.
  live.trigger(11, 'ReadOneToOneConversation', { corresponding_user_id: 3 });
  live.trigger(1, 'ReadOneToOneConversation', { corresponding_user_id: 2 });
  assert.deepEqual(await received, { corresponding_user_id: 2 });

  // Both calls end the fault: the first sets `close` to false, the second resets the whole back end.
  for (const endFault of ['dev/live', 'dev/reset']) {
    const disconnected = once(states, 'connecting');
    await awa.post('dev/live', { close: true });
    await disconnected;
    const reconnected = once(states, 'connected');
    await awa.post(endFault, { close: false });
    await reconnected;
  }
});
