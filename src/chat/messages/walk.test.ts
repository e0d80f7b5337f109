import { resolve } from 'node:path';
import { call } from '@/core/api/call';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { signIn, signOut } from '@/core/session/sessionLife';
import { storage } from '@/core/storage/storage';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { dev, withLocalBackEnd } from '../../../tests/localBackEnd';
import { dice, troubledNetwork } from '../../../tests/troubledNetwork';
import { handleDeleteMessage } from './deleting';
import { holdThread, watchThread } from './following';
import { loadMoreMessage } from './loading';
import { shownMessages } from './rows';
import { findAfter, newestId } from './search';
import { sendDraft } from './sending';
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
  const below = dice(seed);
  const one = <Item>(items: Item[]) => items[below(items.length)]!;
  const { access_token, user } = session.state();
  const api = storage.fallbackBaseApi.get();
  const tokenOf = async (username: string) => (await dev<{ access_token: string }>('as', { username })).access_token;
  const [ben, chloe] = [await tokenOf('ben'), await tokenOf('chloe')];
  const before = await newestId(BEN);

  const network = troubledNetwork();
  // How bad it is changes from time to time: at the worst nothing gets through, and no search either.
  let trouble = 5;
  network.fate = () => ({ how: below(10) < trouble ? one(['drop', 'lose']) : undefined, ms: below(3000) });

  const meant = new Map<number, string>();
  const thread = () => threadWith(BEN);
  const screens: (() => void)[] = [];
  const open = () => void screens.push(holdThread(thread()), watchThread(thread()));
  const leave = () => screens.splice(0).forEach((close) => close());
  jest.mocked(showAlert).mockImplementation((_title, _text, { buttons } = {}) => buttons?.[below(2)]?.onPress?.());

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
      session.dispatch({ type: 'SIGN_OUT' });
      session.dispatch({ type: 'RESTORE_TOKEN', payload: access_token });
      session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
    },
    async function switchAccounts() {
      await network.calmly(() => signInAs(chloe));
      await network.pass(below(5000));
      await network.calmly(() => signInAs(access_token));
    },
    function deleteLatest() {
      const latest = thread().state.pending.find(({ delivery }) => delivery.state !== 'withdrawn');
      if (!latest) return;
      meant.delete(latest._id);
      void handleDeleteMessage(thread(), latest._id);
    },
    async function benWrites() {
      const body = { receiver_id: AWA, chat_messages_text: 'ok' };
      const headers = { Authorization: `Bearer ${ben}` };
      for (let times = below(20); times > 0; times--)
        await network.calmly(() => call('api/sendMessage', { method: 'POST', body, headers }));
    },
  ];

  for (let step = 0; step < STEPS; step++) {
    if (below(2)) write();
    else await one(deeds)();
    await network.pass(below(4000));
  }

  trouble = 0;
  network.setOnline(true);
  for (let times = 0; times < 2; times++) {
    leave();
    open();
    await network.pass(90_000);
  }
  const arrived: string[] = [];
  await network.calmly(async () => {
    while (thread().state.nextPage !== null) await loadMoreMessage(thread());
    await findAfter(before, BEN, ({ sender_id, chat_messages_text: text, attachments }) => {
      if (sender_id === AWA) arrived.push(lookOf({ text, attachments }));
      return false;
    });
  });
  const shown = shownMessages(thread().state).filter((message) => message.user._id === AWA && message._id > before);
  leave();
  network.end();
  const inOrder = (looks: string[]) => looks.sort();
  return { meant: inOrder([...meant.values()]), arrived: inOrder(arrived), shown: inOrder(shown.map(lookOf)) };
}

const seeds = Array.from({ length: WALKS }, (_, place) => place + 1);

test.each(seeds)(
  'however the network fails, all that was sent is there once: walk %i',
  async (seed) => {
    const { meant, arrived, shown } = await walk(seed);
    expect({ arrived, shown }).toEqual({ arrived: meant, shown: meant });
    messages += meant.length;
  },
  30_000,
);

let messages = 0;
if (process.env.WALKS) afterAll(() => console.info(`${messages} messages arrived once in ${WALKS} walks`));
