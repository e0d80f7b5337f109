import assert from 'node:assert/strict';
import { once } from 'node:events';
import { test, type TestContext } from 'node:test';
import { WebSocket } from 'ws';
import type { Backend } from '../createBackend';
import { testBackend } from '../testBackend';
import { file, form } from './forms';

/** Records the events that a user's app receives on the live channel. */
async function listen(t: TestContext, { livePort }: Backend, user: number) {
  const events: { event: string; data: Record<string, unknown> }[] = [];
  const socket = new WebSocket(`ws://127.0.0.1:${livePort}/app/local`);
  t.after(() => socket.terminate());
  await once(socket, 'open');
  const subscribed = new Promise<void>((done) => {
    socket.on('message', (raw) => {
      const { event, data } = JSON.parse(String(raw));
      if (event === 'pusher_internal:subscription_succeeded') done();
      if (!event.startsWith('pusher')) events.push({ event, data: JSON.parse(data) });
    });
  });
  socket.send(JSON.stringify({ event: 'pusher:subscribe', data: { channel: `Vokari.Models.User.${user}` } }));
  await subscribed;
  return events;
}

test('messages are delivered once, stay unread until read, and notify the partner', async (t) => {
  const backend = await testBackend(t);
  const [chloe, dan, eve] = [await backend.as('chloe'), await backend.as('dan'), await backend.as('eve')];
  const [toChloe, toDan] = [await listen(t, backend, chloe.id), await listen(t, backend, dan.id)];
  const send = (text: string) => chloe.post('api/sendMessage', { receiver_id: dan.id, chat_messages_text: text });
  const unread = async () => (await dan.get('api/my-messages?paginate&page=1')).body.list.data[0].sent_messages_count;
  const texts = (messages: { chat_messages_text: string }[]) => messages.map((message) => message.chat_messages_text);
  const poll = async () => texts((await dan.get(`api/one/${chloe.id}/unreadmessages`)).body.messages);

  await send('one');
  await send('two');
  assert.equal(await unread(), 2);
  assert.deepEqual(await poll(), ['two', 'one']);
  assert.deepEqual(await poll(), []);
  await send('three');
  const thread = (await dan.get(`api/one/${chloe.id}?paginate&page=1`)).body;
  assert.deepEqual(texts(thread.messages.data), ['three', 'two', 'one']);
  assert.deepEqual(await poll(), [], 'a page has brought it');
  assert.equal(await unread(), 3, 'delivered is not read');

  assert.equal((await dan.post(`api/one/${chloe.id}/read`)).body.count, 3);
  assert.equal((await dan.post(`api/one/${chloe.id}/read`)).body.count, 0);
  assert.equal(await unread(), 0);

  const [newest] = thread.messages.data;
  assert.equal((await eve.delete(`api/messages/${newest.chat_messages_id}`)).status, 404);
  assert.equal((await dan.delete(`api/messages/${newest.chat_messages_id}`)).status, 404);
  await chloe.delete(`api/messages/${newest.chat_messages_id}`);
  await dan.post('api/one/delete-inbox', { user_id: chloe.id });
  await dan.post('api/one/delete-inbox', { user_id: chloe.id });
  assert.deepEqual((await chloe.get('api/my-messages?paginate&page=1')).body.list.data, []);

  assert.deepEqual(toChloe, [
    { event: 'ReadOneToOneConversation', data: { corresponding_user_id: dan.id } },
    { event: 'ClearOneToOneConversation', data: { corresponding_user_id: dan.id } },
  ]);
  assert.deepEqual(
    toDan.map(({ event }) => event),
    ['NewOneToOneMessage', 'NewOneToOneMessage', 'NewOneToOneMessage', 'DeleteOneToOneMessage'],
  );
  const [first] = toDan as { data: { message?: { sender: { user_id: number } } } }[];
  assert.equal(first?.data.message?.sender.user_id, chloe.id);
});

test('refuses messages after a block, to unknown users, with a foreign parent and without their file', async (t) => {
  const backend = await testBackend(t);
  const [awa, chloe, dan] = [await backend.as('awa'), await backend.as('chloe'), await backend.as('dan')];
  const messageOfOthers = backend.state().messages.all()[0]?.chat_messages_id;
  const send = (fields: Record<string, string>) =>
    chloe.post('api/user/v2/sendMessage', form({ receiver_id: String(dan.id), attachments: '0', ...fields }));

  const answer = await send({ chat_messages_text: 'Oui', message_parent_id: String(messageOfOthers) });
  assert.equal(answer.body.message.message_parent, null);
  assert.equal(
    (await chloe.post('api/forwardMessages', { receiver_id: dan.id, message_ids: [messageOfOthers] })).body.success,
    false,
  );
  assert.equal((await send({ chat_messages_text: 'null', attachments: '1' })).status, 422);
  assert.equal((await send({ chat_messages_text: 'x', receiver_id: '999' })).status, 404);

  await dan.post('api/profile/blocked', { user_id: chloe.id });
  assert.equal((await send({ chat_messages_text: 'Allô ?' })).body.success, false);
  assert.equal(
    (await dan.post('api/sendMessage', { receiver_id: chloe.id, chat_messages_text: 'x' })).body.success,
    false,
  );
  assert.equal((await chloe.get(`api/one/${dan.id}?paginate&page=1`)).body.user_blocked, true);
  assert.equal((await chloe.get(`api/one/${awa.id}?paginate&page=1`)).body.user_blocked, false);
});

test('stores documents by the name that the phone sends, and other files by their content', async (t) => {
  const backend = await testBackend(t);
  const [awa, fay] = [await backend.as('awa'), await backend.as('fay')];
  const cases: { sent: Record<string, string | File>; stored: Record<string, string | number> }[] = [
    {
      sent: {
        attachment_1: file('documents/budget-bassam.xlsx', 'application/vnd.ms-excel', 'attachment_1'),
        attachment_type_1: 'document',
        attachment_extension_1: 'Budget Bassam.XLSX',
      },
      stored: { attach_type: 'document', attach_extension: 'Budget Bassam.XLSX', urlEnd: 'xlsx' },
    },
    {
      sent: { attachment_1: file('audio/late-train.m4a', 'audio/m4a', 'audio'), attachment_type_1: 'audio' },
      stored: { attach_type: 'audio', attach_extension: 'm4a', urlEnd: 'm4a' },
    },
    {
      sent: {
        attachment_1: file('videos/drum-intro.mp4', 'video/*', 'IMG_1.MOV'),
        attachment_type_1: 'video',
        attachment_thumbnail_1: file('videos/drum-intro.jpg', 'image/jpg'),
        attachment_duration_1: '3100',
      },
      stored: { attach_type: 'video', attach_extension: 'mp4', attach_duration: 3100, urlEnd: 'mp4' },
    },
  ];
  for (const { sent, stored } of cases) {
    const body = form({ receiver_id: String(fay.id), chat_messages_text: 'null', attachments: '1', ...sent });
    const { message } = (await awa.post('api/user/v2/sendMessage', body)).body;
    const [attachment] = message.attachments;
    const { urlEnd, ...fields } = stored;
    assert.deepEqual({ ...attachment, ...fields }, attachment);
    assert.ok(attachment.attach_url.endsWith(`.${urlEnd}`), attachment.attach_url);
    assert.equal((await fetch(attachment.attach_url)).status, 200);
  }

  const original = backend.state().messages.all().at(-1)?.chat_messages_id;
  await awa.post('api/forwardMessages', { receiver_id: fay.id, message_ids: [original] });
  const [forward] = (await fay.get(`api/one/${awa.id}?paginate&page=1`)).body.messages.data;
  assert.equal(forward.forwarded_message.chat_messages_id, original);
  assert.equal(forward.attachments[0].attach_type, 'video');
});

test('the seed account ben reads and answers each message after three seconds', async (t) => {
  const backend = await testBackend(t);
  const [awa, ben] = [await backend.as('awa'), await backend.as('ben')];
  const events = await listen(t, backend, awa.id);
  const thread = async () => (await awa.get(`api/one/${ben.id}?paginate&page=1`)).body.messages.data;
  await awa.post('api/sendMessage', { receiver_id: ben.id, chat_messages_text: 'Tu es là ?' });
  await awa.post('dev/clock', { ms: 2000 });
  assert.equal((await thread())[0].chat_messages_status, 'no');
  await awa.post('dev/clock', { ms: 1000 });
  const [answer, question] = await thread();
  assert.deepEqual([answer.sender_id, question.chat_messages_status], [ben.id, 'yes']);
  assert.deepEqual(
    events.map(({ event }) => event),
    ['ReadOneToOneConversation', 'NewOneToOneMessage'],
  );
});
