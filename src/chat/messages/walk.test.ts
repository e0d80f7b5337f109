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
import { flakyNetwork } from '../../../tests/flakyNetwork';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { restartSession } from '../../../tests/restartSession';
import { seededRandom } from '../../../tests/seededRandom';
import { handleDeleteMessage } from './deleting';
import { findMessageAfter, loadNewestMessageId } from './findMessage';
import { retainThread, watchThread } from './following';
import { loadMoreMessage } from './loading';
import { shownMessages } from './rows';
import { resumeMessages, sendAgain, sendDraft } from './sending';
import { threadWith } from './Thread';

jest.mock('@/platform/dialogs');
jest.mock('@/platform/liveClient', () => ({}));
jest.mock('@/platform/files', () => jest.requireActual('../../../tests/nodeForms').files);
jest.mock('@/platform/unsentFiles', () => {
  const same = async (file: unknown) => file;
  return { keepFile: same, findFile: same };
});

withLocalBackEnd();

/** For a longer run: `WALKS=300 STEPS=400 npx jest src/chat/messages/walk`. */
const WALKS = Number(process.env.WALKS ?? 5);
const STEPS = Number(process.env.STEPS ?? 40);
const [AWA, BEN] = [1, 2];
const media = ['photos/autumn-leaf.jpg', 'documents/liste-de-courses.txt'];

type Content = { text: string | null; attachments: unknown[] };
const contentOf = ({ text, attachments }: Content) => `${text} +${attachments.length}`;

/**
 * A random walk: sends and deletes messages, changes the network, and restarts the app in a random order. Then repairs
 * the network, and returns which messages should have arrived and which have.
 */
async function walk(seed: number) {
  const randomBelow = seededRandom(seed);
  const pick = <Item>(items: Item[]) => items[randomBelow(items.length)]!;
  const { access_token } = session.state();
  const api = storage.apiUrlOverride.get();
  const tokenOf = async (username: string) => (await dev<{ access_token: string }>('as', { username })).access_token;
  const [ben, chloe] = [await tokenOf('ben'), await tokenOf('chloe')];
  const before = await loadNewestMessageId(BEN);

  const network = flakyNetwork();
  // The failure rate changes from time to time. At 10, every request fails, searches too.
  let failureRate = 5;
  network.faultOf = () => ({
    failure: randomBelow(10) < failureRate ? pick(['stay', 'drop', 'late', 'lose']) : undefined,
    ms: randomBelow(3000),
  });

  /** The contents of the messages that must arrive, by local id. */
  const expected = new Map<number, string>();
  const thread = () => threadWith(BEN);
  const screens: (() => void)[] = [];
  const open = () => void screens.push(retainThread(thread()), watchThread(thread()));
  const leave = () => screens.splice(0).forEach((close) => close());
  /**
   * Messages with an unknown outcome, or whose deletion has failed. The user has seen an error and does nothing more.
   */
  const uncertain: string[] = [];
  const deleted: string[] = [];
  jest.mocked(showAlert).mockImplementation((_title, text, { buttons } = {}) => {
    // Only the dialog about a failed deletion has no buttons. It doesn't say which message it was.
    const isFailedDeletion = !buttons;
    if (isFailedDeletion) return void uncertain.push(...deleted);
    if (text !== outcomeUnknownText()) return pick(buttons).onPress?.(); // "Cancel" or "Try again"
    const failed = thread().state.pending.find(({ _id, status }) => status === 'failed' && expected.has(_id))!;
    uncertain.push(expected.get(failed._id)!);
    expected.delete(failed._id);
  });

  function write() {
    if (screens.length === 0) open();
    const files = randomBelow(3) ? [] : [mediaFile(`file://${resolve('backend/media', pick(media))}`)];
    // Few different texts, so that many messages are equal.
    void sendDraft(thread(), { text: pick(['ok', 'oui', `${expected.size}`]), files, replyTo: null });
    const [outgoing] = thread().state.pending;
    expected.set(outgoing!._id, contentOf(outgoing!));
  }

  async function signInAs(token: string) {
    leave();
    await signOut();
    storage.apiUrlOverride.set(api);
    await signIn(token);
    await refreshUser();
    resumeMessages();
  }

  const changeFailureRate = () => void (failureRate = randomBelow(11));
  const actions: (() => unknown)[] = [
    open,
    leave,
    changeFailureRate,
    changeFailureRate,
    () => network.setOnline(randomBelow(3) > 0),
    function restart() {
      leave();
      restartSession();
      resumeMessages();
    },
    async function switchAccounts() {
      await network.withoutFaults(() => signInAs(chloe));
      await network.advanceTime(randomBelow(5000));
      await network.withoutFaults(() => signInAs(access_token));
    },
    function deleteLatest() {
      const latest = thread().state.pending.find(({ delivery }) => delivery.state !== 'cancelling');
      if (!latest) return;
      expected.delete(latest._id);
      deleted.push(contentOf(latest));
      void handleDeleteMessage(thread(), latest._id);
    },
    async function benWrites() {
      const body = { receiver_id: AWA, chat_messages_text: 'ok' };
      const headers = { Authorization: `Bearer ${ben}` };
      for (let times = randomBelow(20); times > 0; times--)
        await network.withoutFaults(() => call('api/sendMessage', { method: 'POST', body, headers }));
    },
  ];

  for (let step = 0; step < STEPS; step++) {
    if (randomBelow(2)) write();
    else await pick(actions)();
    await network.advanceTime(randomBelow(4000));
  }

  failureRate = 0;
  network.setOnline(true);
  leave();
  open();
  await network.advanceTime(200_000); // enough for all automatic retries
  for (const { _id } of thread().state.pending) if (expected.has(_id)) sendAgain(thread(), _id);
  // After many failures, each waiting text may need a search of 25 s.
  await network.advanceTime(100_000 + 1000 * STEPS);
  /** By id, since an automatic answer of Ben shifts the pages, so that a message may appear twice. */
  const arrived = new Map<number, string>();
  await network.withoutFaults(async () => {
    while (thread().state.nextPage !== null) await loadMoreMessage(thread());
    await findMessageAfter(before, BEN, ({ chat_messages_id, sender_id, chat_messages_text: text, attachments }) => {
      if (sender_id === AWA) arrived.set(chat_messages_id, contentOf({ text, attachments }));
      return false;
    });
  });
  const isNew = ({ user, _id, status }: ChatViewMessage) => user._id === AWA && _id > before && status !== 'failed';
  const shown = shownMessages(thread().state).filter(isNew);
  leave();
  network.restore();
  const sorted = (contents: string[]) => contents.sort();
  return {
    expected: sorted([...expected.values()]),
    uncertain,
    arrived: sorted([...arrived.values()]),
    shown: sorted(shown.map(contentOf)),
  };
}

let messages = 0;
let unknownOutcomes = 0;
const seeds = Array.from({ length: WALKS }, (_, index) => index + 1);

test.each(seeds)('with random network failures, every message arrives once: walk %i', async (seed) => {
  const { expected, uncertain, arrived, shown } = await walk(seed);
  const extra = [...arrived];
  function removeFromExtra(content: string) {
    const index = extra.indexOf(content);
    if (index >= 0) extra.splice(index, 1);
    return index >= 0;
  }
  const missing = expected.filter((content) => !removeFromExtra(content));
  uncertain.forEach(removeFromExtra);
  expect({ missing, extra, shown }).toEqual({ missing: [], extra: [], shown: arrived });
  unknownOutcomes += uncertain.length;
  messages += expected.length;
});

if (process.env.WALKS)
  afterAll(() =>
    console.info(`${messages} messages arrived once in ${WALKS} walks; ${unknownOutcomes} with an unknown outcome`),
  );
