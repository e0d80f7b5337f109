import { resolve } from 'node:path';
import { call } from '@/core/api/call';
import type { ChatViewMessage } from '@/core/records/chat';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { signIn, signOut } from '@/core/session/sessionLife';
import { storage } from '@/core/storage/storage';
import { outcomeUnknownText } from '@/core/ui/showFailure';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { restartSession } from '../../../tests/restartSession';
import { seededRandom } from '../../../tests/seededRandom';
import { flakyNetwork } from '../../../tests/flakyNetwork';
import { handleDeleteMessage } from './deleting';
import { retainThread, watchThread } from './following';
import { loadMoreMessage } from './loading';
import { shownMessages } from './rows';
import { findMessageAfter, loadNewestMessageId } from './findMessage';
import { resumeMessages, sendAgain, sendDraft } from './sending';
import { threadWith } from './Thread';

jest.mock('@/platform/dialogs');
jest.mock('@/platform/liveClient', () => ({}));
jest.mock('@/platform/files', () => jest.requireActual('../../../tests/nodeForms').files);
jest.mock('@/platform/unsentFiles', () => {
  const same = async (file: unknown) => file;
  return { keep: same, find: same };
});

withLocalBackEnd();

/** Longer by hand: `WALKS=300 npx jest src/chat/messages/walk`. */
const WALKS = Number(process.env.WALKS ?? 5);
const STEPS = 40;
const [AWA, BEN] = [1, 2];
const media = ['photos/autumn-leaf.jpg', 'documents/liste-de-courses.txt'];

type Look = { text: string | null; attachments: unknown[] };
const lookOf = ({ text, attachments }: Look) => `${text} +${attachments.length}`;

async function walk(seed: number) {
  const below = seededRandom(seed);
  const one = <Item>(items: Item[]) => items[below(items.length)]!;
  const { access_token } = session.state();
  const api = storage.fallbackBaseApi.get();
  const tokenOf = async (username: string) => (await dev<{ access_token: string }>('as', { username })).access_token;
  const [ben, chloe] = [await tokenOf('ben'), await tokenOf('chloe')];
  const before = await loadNewestMessageId(BEN);

  const network = flakyNetwork();
  // How bad it is changes from time to time: at the worst nothing gets through, and no search either.
  let trouble = 5;
  network.fate = () => ({
    how: below(10) < trouble ? one(['stay', 'drop', 'late', 'lose']) : undefined,
    ms: below(3000),
  });

  const meant = new Map<number, string>();
  const thread = () => threadWith(BEN);
  const screens: (() => void)[] = [];
  const open = () => void screens.push(retainThread(thread()), watchThread(thread()));
  const leave = () => screens.splice(0).forEach((close) => close());
  /** Their author has heard that nobody knows, or that they could not be deleted, and leaves it at that. */
  const unsure: string[] = [];
  const deleted: string[] = [];
  jest.mocked(showAlert).mockImplementation((_title, words, { buttons } = {}) => {
    const told = thread().state.pending.find(({ _id, status }) => status === 'failed' && meant.has(_id));
    if (!buttons) return void unsure.push(...deleted);
    if (words !== outcomeUnknownText()) return buttons[below(2)]?.onPress?.();
    unsure.push(meant.get(told!._id)!);
    meant.delete(told!._id);
  });

  function write() {
    if (screens.length === 0) open();
    const files = below(3) ? [] : [mediaFile(`file://${resolve('backend/media', one(media))}`)];
    // Much of it looks alike.
    void sendDraft(thread(), { text: one(['ok', 'oui', `${meant.size}`]), files, replyTo: null });
    const [copy] = thread().state.pending;
    meant.set(copy!._id, lookOf(copy!));
  }

  async function signInAs(token: string) {
    leave();
    await signOut();
    storage.fallbackBaseApi.set(api);
    await signIn(token);
    await refreshUser();
    resumeMessages();
  }

  const worsenOrMend = () => void (trouble = below(11));
  const deeds: (() => unknown)[] = [
    open,
    leave,
    worsenOrMend,
    worsenOrMend,
    () => network.setOnline(below(3) > 0),
    function restart() {
      leave();
      restartSession();
      resumeMessages();
    },
    async function switchAccounts() {
      await network.withoutFaults(() => signInAs(chloe));
      await network.advanceTime(below(5000));
      await network.withoutFaults(() => signInAs(access_token));
    },
    function deleteLatest() {
      const latest = thread().state.pending.find(({ delivery }) => delivery.state !== 'cancelling');
      if (!latest) return;
      meant.delete(latest._id);
      deleted.push(lookOf(latest));
      void handleDeleteMessage(thread(), latest._id);
    },
    async function benWrites() {
      const body = { receiver_id: AWA, chat_messages_text: 'ok' };
      const headers = { Authorization: `Bearer ${ben}` };
      for (let times = below(20); times > 0; times--)
        await network.withoutFaults(() => call('api/sendMessage', { method: 'POST', body, headers }));
    },
  ];

  for (let step = 0; step < STEPS; step++) {
    if (below(2)) write();
    else await one(deeds)();
    await network.advanceTime(below(4000));
  }

  trouble = 0;
  network.setOnline(true);
  leave();
  open();
  await network.advanceTime(200_000);
  for (const { _id } of thread().state.pending) if (meant.has(_id)) sendAgain(thread(), _id);
  await network.advanceTime(100_000);
  /** By id: an answer of Ben's, who takes 3 s of true time for it, pushes the last message of a page into the next. */
  const arrived = new Map<number, string>();
  await network.withoutFaults(async () => {
    while (thread().state.nextPage !== null) await loadMoreMessage(thread());
    await findMessageAfter(before, BEN, ({ chat_messages_id, sender_id, chat_messages_text: text, attachments }) => {
      if (sender_id === AWA) arrived.set(chat_messages_id, lookOf({ text, attachments }));
      return false;
    });
  });
  const isNew = ({ user, _id, status }: ChatViewMessage) => user._id === AWA && _id > before && status !== 'failed';
  const shown = shownMessages(thread().state).filter(isNew);
  leave();
  network.end();
  const inOrder = (looks: string[]) => looks.sort();
  return {
    meant: inOrder([...meant.values()]),
    unsure,
    arrived: inOrder([...arrived.values()]),
    shown: inOrder(shown.map(lookOf)),
  };
}

const seeds = Array.from({ length: WALKS }, (_, index) => index + 1);

test.each(seeds)('however the network fails, all that was sent is there once: walk %i', async (seed) => {
  const { meant, unsure, arrived, shown } = await walk(seed);
  const extra = [...arrived];
  const take = (look: string) => extra.includes(look) && extra.splice(extra.indexOf(look), 1).length > 0;
  const missing = meant.filter((look) => !take(look));
  unsure.forEach(take);
  expect({ missing, extra, shown }).toEqual({ missing: [], extra: [], shown: arrived });
  doubts += unsure.length;
  messages += meant.length;
});

let messages = 0;
let doubts = 0;
if (process.env.WALKS)
  afterAll(() => console.info(`${messages} messages arrived once in ${WALKS} walks; nobody knew of ${doubts}`));
