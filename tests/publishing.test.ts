import { setMaxListeners } from 'node:events';
import { resolve } from 'node:path';
import { commentStore as comments, forgetSubmission } from '@/comments/input/commentStore';
import { resumeComments, sendComment } from '@/comments/input/sendComment';
import { InfiniteQueryObserver, QueryObserver } from '@tanstack/react-query';
import { storiesListKeys } from '@/core/cache/keys';
import { clearCache, queryClient } from '@/core/cache/queryClient';
import { profileOpinionsQuery } from '@/profile/api';
import { cachedOpinion } from '@/core/cache/cachedOpinion';
import { fetchOpinionDetail } from '@/core/cache/opinionQuery';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import type { Unsent } from '@/core/records/publishing';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { signIn, signOut } from '@/core/session/sessionLife';
import { storage } from '@/core/storage/storage';
import { outcomeUnknownText } from '@/core/ui/showFailure';
import { emptyDraft } from '@/opinion/composer/draft';
import { draftForEdit, draftFromRecord } from '@/opinion/composer/editDraft';
import { payloadOf } from '@/opinion/composer/payloadOf';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import {
  changePicture,
  initialPictureDraft,
  discardPictureDraft,
  type PictureTarget,
  resumePictures,
} from '@/profile/picture/changePicture';
import { loadLatest, loadOwnStories, loadScheduled } from '@/publishing/api';
import type { OpinionPayload, StoryPayload } from '@/publishing/payloads';
import { publishOpinion } from '@/publishing/publishOpinion';
import { publishStory } from '@/publishing/publishStory';
import { resumePublishing } from '@/publishing/resumePublishing';
import { pendingEdits } from '@/publishing/pendingEdits';
import { updateOpinion } from '@/publishing/updateOpinion';
import { opinionOutbox } from '@/publishing/useOpinionContext';
import { storyOutbox } from '@/publishing/useStoryContext';
import { fetchAllComments } from '../dev/unused/fetchAllComments';
import { flakyNetwork } from './flakyNetwork';
import { dev, withLocalBackEnd } from './localBackEnd';
import { restartSession } from './restartSession';
import { seededRandom } from './seededRandom';

jest.mock('@/platform/dialogs');
jest.mock('@/publishing/showPublished');
/** The kind of the item for which a retry is being offered. */
const mockOffered = { kind: '' };
jest.mock('@/publishing/offerRetry', () => {
  const actual = jest.requireActual('@/publishing/offerRetry');
  return {
    ...actual,
    offerRetry(item: Unsent, offer: object) {
      mockOffered.kind = item.kind;
      actual.offerRetry(item, offer);
      mockOffered.kind = '';
    },
  };
});
jest.mock('@/platform/files', () => jest.requireActual('./nodeForms').files);

withLocalBackEnd();
setMaxListeners(0); // many requests listen to the session's abort signal

/** How many random runs there are. More of them: `WALKS=300 npx jest tests/publishing`. */
const WALKS = Number(process.env.WALKS ?? 4);
const STEPS = 30;

const picture = mediaFile(resolve('backend/media/photos/fig.jpg'));
const opinion = payloadOf(emptyDraft);
const accounts = ['awa', 'ben'] as const;
const story: StoryPayload = { text: '', background: '#D60707', isPrivate: false, attachment: null };
const tomorrow = () => new Date(Date.now() + 86_400_000).toISOString();
const profilePicture = (): PictureTarget => ({ type: 'profil', user: session.state().user });

/** Observes the lists that the app shows, so that they reload after a change. */
function observeLists() {
  const { user_id } = session.state().user;
  const opinions = new InfiniteQueryObserver(queryClient, profileOpinionsQuery(user_id)).subscribe(() => {});
  const stories = new QueryObserver(queryClient, {
    queryKey: storiesListKeys.UserStories,
    queryFn: loadOwnStories,
  }).subscribe(() => {});
  session.signal().addEventListener('abort', () => [opinions, stories].forEach((stop) => stop()));
}

/** The publications of the signed-in user that are still being sent or stored. */
const unsentItems = () => [
  ...[...opinionOutbox.operations.getState(), ...storyOutbox.operations.getState()],
  ...(storage.unsentPublications.get() ?? []),
];

/** What the server has received from the signed-in user: opinions, comments on one opinion, and stories. */
async function loadArrived(commentedId: number) {
  const { user_id } = session.state().user;
  const opinions = [...(await loadScheduled()), ...(await loadLatest(user_id, 0, 0))];
  const stories = (await loadOwnStories()).filter((row) => row.caption_text_background === story.background);
  const isOwnComment = ({ com_user, com_text }: CommentRecord) => com_user === user_id && /^(Oui|Non)$/.test(com_text);
  const ownComments = (await fetchAllComments(commentedId))!.filter(isOwnComment);
  return [
    ...opinions.map((row) => row.sond_caption).filter((caption) => /^(Oui|Non|Photo \d+)$/.test(caption)),
    ...ownComments.map((row) => `comment ${row.com_text}`),
    ...stories.map((row) => `story ${row.caption_text} ${row.attach_type}`),
  ];
}

/** What the test compares of an edited opinion. Each new picture has its own width, to recognise it. */
const summaryOf = ({ sond_caption, sond_diffusion }: OpinionRecord | OpinionPayload, widths: unknown[]) => ({
  sond_caption,
  sond_diffusion,
  widths: widths.filter(Boolean).sort(),
});

/** Edits an opinion at random, as the composer does. */
function createEditor(sond_id: number, network: ReturnType<typeof flakyNetwork>, below: (limit: number) => number) {
  /** The width of each attachment on the server, by address. */
  const widths = new Map<string, number | null>();
  let edits = 0;
  let expected: ReturnType<typeof summaryOf> | undefined;

  async function edit() {
    const opinion =
      pendingEdits(sond_id).at(-1)?.content.edited ??
      cachedOpinion(sond_id) ??
      (await network.withoutFaults(() => fetchOpinionDetail(sond_id)));
    for (const { attach_url, attach_width } of opinion.attachments) widths.set(attach_url, attach_width);
    const initialPayload = payloadOf(draftForEdit(opinion));
    await network.advanceTime(below(20_000)); // the user edits the draft

    const width = ++edits;
    const attachments = [...initialPayload.attachments];
    if (below(2)) attachments[below(6)] = null;
    const freeSlot = attachments.indexOf(null);
    if (below(2) && freeSlot >= 0) attachments[freeSlot] = { ...picture, width };
    const sond_diffusion = below(2) ? 1 : 0;
    const payload = { ...initialPayload, attachments, sond_caption: `Edit ${edits}`, sond_diffusion } as const;
    void updateOpinion(opinion, payload, initialPayload, payloadOf(draftFromRecord(opinion)));
    expected = summaryOf(
      payload,
      attachments.map((file) => file && (file.width ?? widths.get(file.uri))),
    );
  }
  /** `expected`: the opinion as the last edit should leave it. */
  return { edit, expected: () => expected };
}

/**
 * Publishes, edits, cancels, restarts the app and changes the account in a random order, while requests fail at random.
 * Then the network recovers. Returns what the server should have, and what it has.
 */
async function runRandomly(seed: number) {
  const below = seededRandom(seed);
  const pick = <Item>(...items: Item[]) => items[below(items.length)]!;
  const api = storage.apiUrlOverride.get();
  const tokenOf = async (username: string) => (await dev<{ access_token: string }>('as', { username })).access_token;
  const tokens = { awa: await tokenOf('awa'), ben: await tokenOf('ben') };
  const [commented, edited] = (await loadLatest(session.state().user.user_id, 0)) as [OpinionRecord, OpinionRecord];
  const expected: Record<keyof typeof tokens, string[]> = { awa: [], ben: [] };
  let account: keyof typeof tokens = 'awa';

  const network = flakyNetwork();
  let isOnline = true;
  // How many of ten requests fail. It changes from time to time, up to a complete outage.
  let failuresInTen = 5;
  network.faultOf = () => ({
    failure: below(10) < failuresInTen ? pick('stay', 'drop', 'lose', 'late') : undefined,
    ms: below(3000),
  });

  /** Items that may be missing: their outcome was unknown and the user gave up, or the user cancelled them. */
  let possiblyMissing = 0;
  /** Answers the dialogs about failures. An edit may be sent twice, so it is always retried. */
  jest.mocked(showAlert).mockImplementation((_title, message, { buttons } = {}) => {
    const isEdit = mockOffered.kind === 'edit';
    const isOutcomeUnknown = message === outcomeUnknownText();
    const givesUp = !isEdit && (isOutcomeUnknown || (!!buttons && below(4) === 0));
    possiblyMissing += Number(givesUp);
    if (buttons) {
      const [cancel, tryAgain] = buttons;
      setTimeout((givesUp ? cancel : tryAgain)!.onPress!, below(2000));
    } else if (givesUp) discardPictureDraft(profilePicture()); // only profile pictures have dialogs without buttons
  });

  observeLists();

  function resumeAll() {
    resumePublishing(isOnline, true);
    resumePictures(isOnline);
    resumeComments(isOnline);
  }
  /** Presses "Try again" at each failed comment and at the failed profile picture. */
  function sendAgain() {
    for (const send of comments().getState().failed) {
      const isUnknown = send.failure === 'outcomeUnknown';
      possiblyMissing += Number(isUnknown);
      if (isUnknown) forgetSubmission(send);
      else void sendComment(send.target, send.draft);
    }
    if (initialPictureDraft(profilePicture()).picture)
      void changePicture(profilePicture(), initialPictureDraft(profilePicture()));
  }
  async function changeAccount(nextAccount: typeof account) {
    account = nextAccount;
    await network.withoutFaults(async () => {
      await signOut();
      storage.apiUrlOverride.set(api);
      await signIn(tokens[account]);
      await refreshUser();
      observeLists();
    });
    resumeAll();
  }

  // Each returns what `loadArrived` should find, or null if nothing is sent. Many items are identical on purpose: the
  // server's copies can't be told apart.
  const publications = [
    function anOpinion() {
      const sond_caption = pick('Oui', 'Non');
      const publishingMoment = pick(null, null, tomorrow());
      void publishOpinion({ ...opinion, sond_caption, publishingMoment, sond_media: pick(null, picture) });
      return sond_caption;
    },
    function aStory() {
      const text = pick('', 'Un mot');
      const attachment = text ? pick(null, picture) : picture;
      void publishStory({ ...story, text, attachment });
      return `story ${text || 'null'} ${attachment?.kind ?? null}`;
    },
    function aComment() {
      const text = pick('Oui', 'Non');
      void sendComment({ opinion: commented, com_type: 'c' }, { text, file: pick(undefined, picture) });
      return `comment ${text}`;
    },
    function aPicture() {
      if (initialPictureDraft(profilePicture()).picture) return null; // a new picture would replace the failed one
      const caption = `Photo ${expected[account].length}`;
      void changePicture(profilePicture(), { picture, caption, isPublished: true });
      // The app ignores a new picture while the previous one is being sent.
      return JSON.stringify(storage.unsentPublications.get()).includes(caption) ? caption : null;
    },
  ];
  const editor = createEditor(edited.sond_id, network, below);
  const edit = async () => {
    if (account === 'awa') await editor.edit(); // the author
  };
  const changeFailureRate = () => void (failuresInTen = below(11));
  const actions: (() => unknown)[] = [
    changeFailureRate,
    changeFailureRate,
    function loseOrFindNetwork() {
      isOnline = below(3) > 0;
      network.setOnline(isOnline);
      resumeAll();
    },
    function restart() {
      clearCache();
      restartSession();
      observeLists();
      resumeAll();
    },
    () => changeAccount(account === 'awa' ? 'ben' : 'awa'),
    function cancel() {
      const running = [...opinionOutbox.operations.getState(), ...storyOutbox.operations.getState()];
      const cancelled = running.find(({ queue }) => !queue.startsWith('edit'));
      possiblyMissing += Number(!!cancelled); // the server may have it already
      cancelled?.cancel();
    },
    edit,
    edit,
  ];

  for (let step = 0; step < STEPS; step++) {
    const published = below(2) ? pick(...publications)() : await pick(...actions)();
    if (typeof published === 'string') expected[account].push(published);
    await network.advanceTime(below(4000));
    if (below(2)) sendAgain();
  }

  failuresInTen = 0;
  isOnline = true;
  network.setOnline(true);
  const arrived: typeof expected = { awa: [], ben: [] };
  const unsent: unknown[] = [];
  for (const checkedAccount of accounts) {
    for (let start = 1; start <= 5; start++) {
      await changeAccount(checkedAccount);
      for (let minutes = 0; minutes < 5; minutes++) {
        await network.advanceTime(60_000);
        sendAgain();
      }
      if (unsentItems().length === 0) break;
    }
    unsent.push(...unsentItems());
    arrived[checkedAccount] = await network.withoutFaults(() => loadArrived(commented.sond_id));
  }
  await changeAccount('awa');
  const found = await network.withoutFaults(() => fetchOpinionDetail(edited.sond_id));
  const widthsFound = found.attachments.map(({ attach_width }) => attach_width);
  network.restore();
  const expectedEdit = editor.expected();
  const foundEdit = expectedEdit && summaryOf(found, widthsFound);
  return { expected, arrived, unsent, possiblyMissing, expectedEdit, foundEdit };
}

/** `all` without one copy for each entry of `others`. */
function without(all: string[], others: string[]) {
  const rest = [...all];
  for (const item of others) if (rest.includes(item)) rest.splice(rest.indexOf(item), 1);
  return rest;
}

const seeds = Array.from({ length: WALKS }, (_, index) => index + 1);

test.each(seeds)('everything published on a failing network reaches the server exactly once: seed %i', async (seed) => {
  const { expected, arrived, unsent, possiblyMissing, expectedEdit, foundEdit } = await runRandomly(seed);
  const missing = accounts.flatMap((account) => without(expected[account], arrived[account]));
  const tooMany = accounts.flatMap((account) => without(arrived[account], expected[account]));
  expect({ tooMany, unsent, foundEdit }).toEqual({ tooMany: [], unsent: [], foundEdit: expectedEdit });
  expect(missing.slice(possiblyMissing)).toEqual([]);
  publications += expected.awa.length + expected.ben.length;
  unsure += possiblyMissing;
});

let publications = 0;
let unsure = 0;
if (process.env.WALKS)
  afterAll(() => console.info(`${publications} publications in ${WALKS} runs; the outcome of ${unsure} was unknown`));
