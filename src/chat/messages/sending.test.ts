import { focusManager } from '@tanstack/react-query';
import { clearStorage, storage } from '@/core/storage/storage';
import { showAlert } from '@/platform/dialogs';
import { fileSize } from '@/platform/files';
import { mediaFile } from '@/platform/mediaFile';
import { BEN, chatBackEnd, type Fate, ME, signInAs } from '../../../tests/chatBackEnd';
import { postMessage } from '../api';
import { watchThread } from './following';
import { connection } from './liveChannel';
import type { Draft } from './localCopy';
import { rowsOf, shownMessages } from './rows';
import { handleDeleteMessage, sendDraft } from './sending';
import { threadWith } from './Thread';

jest.mock('../api');
jest.mock('../fetchOneToOneConversation');
jest.mock('@/platform/dialogs');
jest.mock('@/platform/files', () => ({ fileSize: jest.fn() }));
jest.mock('@/platform/liveClient', () => ({}));

let backEnd: ReturnType<typeof chatBackEnd>;
let takenBack: (string | null)[];
let screens: (() => void)[];

const thread = () => threadWith(BEN);
const wait = (ms = 60_000) => jest.advanceTimersByTimeAsync(ms);
const open = () => void screens.push(watchThread(thread()));
const leave = () => screens.splice(0).forEach((close) => close());
const picture = { files: [mediaFile('file:///lake.jpg')] };

const shown = () =>
  shownMessages(thread().state)
    .map(({ text, status }) => (status === 'pending' ? `${text}…` : text))
    .reverse();

/** Gives the copy. The composer takes a draft back only where `isFree`. */
function send(text: string, draft: Partial<Draft> = {}, isFree = false) {
  void sendDraft(thread(), { text, files: [], replyTo: null, ...draft }, () => isFree && takenBack.push(text) > 0);
  return thread().state.pending[0]!;
}

/** Only what is stored stays. */
function restart() {
  leave();
  signInAs(ME);
}

const press = (button: 'cancel' | 'again') =>
  jest.mocked(showAlert).mock.lastCall![2]!.buttons![button === 'cancel' ? 0 : 1]!.onPress!();

beforeEach(async () => {
  jest.useFakeTimers();
  backEnd = chatBackEnd();
  connection.setState('connected');
  focusManager.setFocused(true);
  [takenBack, screens] = [[], []];
  open();
  await wait(200);
});
afterEach(leave);

test('a message shows at once, keeps its bubble and its file, and is stored as the back end has it', async () => {
  const copy = send('lake', picture);
  const [before] = rowsOf(thread(), thread().state);
  expect(shown()).toEqual(['lake…']);
  expect(storage.chatMessages(ME, BEN).get()).toEqual([]);
  await wait();
  const [after] = rowsOf(thread(), thread().state);
  expect(after).toMatchObject({ key: before!.key, message: { _id: 1, status: 'no', attachments: copy.attachments } });
  expect(storage.chatMessages(ME, BEN).get()).toMatchObject([{ _id: 1 }]);
  expect(storage.chatPendingMessages(ME, BEN).get()).toEqual([]);
});

test('words arrive in their order, and a file holds up none', async () => {
  backEnd.fates.post = [{ ms: 9000 }, { ms: 2000 }];
  send('film', picture);
  ['a', 'b', 'c'].forEach((text) => send(text));
  await wait();
  expect(backEnd.texts()).toEqual(['a', 'b', 'c', 'film']);
  expect(shown()).toEqual(backEnd.texts());
});

test('a slow message is posted and shown once, however often its thread is opened and left', async () => {
  backEnd.fates.post = [{ ms: 6000 }];
  send('one');
  for (let times = 0; times < 8; times++) {
    open();
    open();
    await wait(1000);
    expect(shown()).toHaveLength(1);
    leave();
  }
  expect(postMessage).toHaveBeenCalledTimes(1);
  expect(shown()).toEqual(['one']);
});

describe('a failure', () => {
  test.each<[string, Fate[], Partial<Draft>]>([
    ['words whose answer is lost', [{ how: 'lose' }], {}],
    ['a picture whose answer is lost', [{ how: 'lose' }], picture],
    ['a picture that gets through at the third try', [{ how: 'drop' }, { how: 'drop' }], picture],
  ])('that mends itself: %s', async (_, fates, draft) => {
    backEnd.fates.post = fates;
    send('one', draft, true);
    await wait();
    expect([backEnd.texts(), shown(), takenBack]).toEqual([['one'], ['one'], []]);
    expect(thread().state.isOffline).toBe(false);
    expect(showAlert).not.toHaveBeenCalled();
  });

  test('of the network puts words back into the composer for good; the banner goes with the next message', async () => {
    backEnd.fates.post = [{ how: 'drop' }];
    send('one', {}, true);
    await wait();
    expect([shown(), takenBack, thread().state.isOffline]).toEqual([[], ['one'], true]);
    open();
    send('two');
    await wait();
    expect([backEnd.texts(), thread().state.isOffline]).toEqual([['two'], false]);
  });

  test('of the network is mended when the channel is back; a refusal only at the next opening', async () => {
    backEnd.fates.post = [{ how: 'drop' }, { how: 'refuse' }];
    send('one');
    send('two');
    await wait();
    press('cancel');
    connection.setState('connecting');
    connection.setState('connected');
    await wait();
    expect(shown()).toEqual(['one', 'two…']);
    open();
    await wait();
    expect(backEnd.texts()).toEqual(['one', 'two']);
  });

  test('is told to whoever has left the thread', async () => {
    backEnd.fates.post = [{ how: 'drop' }];
    send('one');
    leave();
    await wait();
    expect(showAlert).toHaveBeenCalledTimes(1);
  });

  test.each([
    ['cancel', false, [], ['one']],
    ['again', false, ['one'], []],
    ['cancel', true, [], ['one']],
    ['again', true, ['one'], []],
  ] as const)('asks: "%s", opened again meanwhile %s', async (button, isOpened, arrived, back) => {
    backEnd.fates.post = [{ how: 'refuse' }, { ms: 4000 }];
    send('one', {}, true);
    await wait();
    if (isOpened) open();
    await wait(1000);
    press(button);
    await wait();
    expect([backEnd.texts(), shown(), takenBack]).toEqual([arrived, arrived, back]);
  });

  test.each([
    ['is sent again by its thread, without a question', false, ['one'], 0],
    ['is told to whoever has left the thread', true, [], 1],
  ])('in the background %s at the return', async (_, hasLeft, arrived, questions) => {
    backEnd.fates.post = [{ how: 'drop' }];
    send('one', {}, true);
    if (hasLeft) leave();
    focusManager.setFocused(false);
    await wait();
    expect(showAlert).not.toHaveBeenCalled();
    focusManager.setFocused(true);
    await wait();
    expect([backEnd.texts(), takenBack]).toEqual([arrived, []]);
    expect(showAlert).toHaveBeenCalledTimes(questions);
  });

  test('of a picture is not mistaken for one sent later from another phone', async () => {
    backEnd.usual = (call) => (call === 'post' ? { how: 'drop' } : {});
    send('', picture);
    await wait(3_600_000);
    backEnd.store(ME, '', { attachments: [{ attach_type: 'image' }] as never });
    backEnd.usual = () => ({});
    open();
    await wait();
    expect(backEnd.messages).toHaveLength(2);
  });

  test('is not mistaken for the same words sent before', async () => {
    backEnd.store(ME, 'ok', { chat_messages_datetime: new Date(Date.now() - 3_600_000).toISOString() });
    backEnd.fates.post = [{}, { how: 'drop' }];
    send('ok');
    send('ok');
    await wait();
    expect(shown()).toEqual(['ok', 'ok', 'ok…']);
  });

  test('of one picture is not mistaken for the arrival of another', async () => {
    backEnd.fates.post = [{ how: 'drop', ms: 3000 }, { ms: 4000 }];
    backEnd.usual = (call) => (call === 'post' ? { how: 'drop' } : {});
    const first = send('', picture);
    send('', picture);
    await wait();
    expect(thread().state.pending).toMatchObject([first]);
    expect(thread().state.sent).toHaveLength(1);
  });
});

test.each([
  ['before', 500],
  ['after', 1500],
])('a restart %s the back end has the message: it arrives once, when its thread opens', async (_, ms) => {
  backEnd.fates.post = [{ ms: 2000 }];
  send('one', picture);
  send('two', { replyTo: thread().state.pending[0] });
  await wait(ms);
  restart();
  await wait();
  expect(shown()).toEqual(['one…', 'two…']);
  open();
  await wait();
  expect(shown()).toEqual(['one', 'two']);
  expect(backEnd.messages.map(({ message_parent_id }) => message_parent_id)).toEqual([1, null]);
});

test('a copy whose file has gone keeps its clock, is not posted and holds up no reply', async () => {
  backEnd.fates.post = [{ ms: 2000 }];
  send('two', { replyTo: send('one', picture) });
  await wait(500);
  restart();
  jest.mocked(fileSize).mockRejectedValue(new Error('There is no such file.'));
  open();
  await wait(1000);
  expect([backEnd.texts(), shown()]).toEqual([['two'], ['two', 'one…']]);
});

test('a reply to what never arrived names no parent', async () => {
  backEnd.fates.post = [{ how: 'refuse' }];
  send('two', { replyTo: send('one') });
  await wait();
  expect(backEnd.messages).toMatchObject([{ chat_messages_text: 'two', message_parent_id: null }]);
});

describe('a deletion', () => {
  test.each<[string, Fate, number]>([
    ['before its turn', {}, 0],
    ['on the way there', { ms: 2000 }, 500],
    ['on the way back', { ms: 2000 }, 1500],
    ['by a menu opened before the answer', {}, 1000],
    ['whose answer is then lost', { ms: 2000, how: 'lose' }, 500],
    ['that is then dropped', { ms: 2000, how: 'drop' }, 500],
    ['that was refused', { how: 'refuse' }, 1000],
    ['just before a restart', { ms: 2000 }, 1500],
  ])('of a message %s leaves it nowhere', async (when, fate, ms) => {
    backEnd.fates.post = [fate];
    const { _id } = send('one', picture);
    if (ms) await wait(ms);
    void handleDeleteMessage(thread(), _id);
    expect(shown()).toEqual([]);
    if (when.endsWith('restart')) restart();
    await wait();
    open();
    await wait();
    expect([backEnd.texts(), shown(), thread().state.pending]).toEqual([[], [], []]);
  });

  test('that fails brings the message back to its place, and says so', async () => {
    ['a', 'b', 'c'].forEach((text) => send(text));
    await wait();
    backEnd.usual = () => ({ how: 'drop' });
    void handleDeleteMessage(thread(), 2);
    expect(shown()).toEqual(['a', 'c']);
    await wait(1000);
    expect(shown()).toEqual(['a', 'b', 'c']);
    expect(showAlert).toHaveBeenCalledTimes(1);
  });
});

test('nothing of an account is posted, stored or said after its end', async () => {
  backEnd.fates.post = [{ how: 'drop' }, { ms: 2000 }];
  send('one', picture);
  send('two');
  send('three');
  await wait(500);
  signInAs(3);
  clearStorage();
  jest.mocked(postMessage).mockClear();
  await wait();
  expect(postMessage).not.toHaveBeenCalled();
  expect(showAlert).not.toHaveBeenCalled();
  expect(shown()).toEqual([]);
  expect([storage.chatMessages(ME, BEN).get(), storage.chatPendingMessages(ME, BEN).get()]).toEqual([
    undefined,
    undefined,
  ]);
});

test.each([false, true])('whatever happens, nothing is lost (answers get lost: %s)', async (losesAnswers) => {
  for (let seed = 1; seed <= 60; seed++) {
    let state = seed * 7919;
    const below = (limit: number) => (state = (state * 48_271) % 2_147_483_647) % limit;
    const ways = [undefined, undefined, 'drop', 'refuse', losesAnswers ? 'lose' : undefined] as const;
    leave();
    backEnd = chatBackEnd();
    jest.mocked(showAlert).mockImplementation((_title, _text, options) => options?.onDismiss?.());
    backEnd.usual = (call) => ({ ms: below(3000), how: call === 'delete' ? undefined : ways[below(ways.length)] });

    const meant = new Set<string>();
    for (let step = 0; step < 25; step++) {
      const own = shownMessages(thread().state);
      const choice = below(8);
      if (choice < 3) meant.add(send(`m${step}`, below(3) ? {} : picture).text!);
      if (choice === 3) open();
      if (choice === 4) leave();
      if (choice === 5 && losesAnswers) restart();
      if (choice === 6 && own[0]?.status === 'pending' && !losesAnswers) {
        meant.delete(own[0].text!);
        void handleDeleteMessage(thread(), own[0]._id);
      }
      await wait(below(2000));
    }
    backEnd.usual = () => ({});
    await wait();
    open();
    await wait();

    // Only a lost answer may double a message.
    const arrived = losesAnswers ? [...new Set(backEnd.texts())] : backEnd.texts();
    expect({ seed, arrived: arrived.sort(), pending: thread().state.pending }).toEqual({
      seed,
      arrived: [...meant].sort(),
      pending: [],
    });
  }
});
