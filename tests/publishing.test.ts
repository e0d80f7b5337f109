import { setMaxListeners } from 'node:events';
import { resolve } from 'node:path';
import { outbox as comments, resumeComments, sendComment } from '@/comments/input/outbox';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { refreshUser } from '@/core/session/refreshUser';
import { session } from '@/core/session/session';
import { signIn, signOut } from '@/core/session/sessionLife';
import { storage } from '@/core/storage/storage';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { changePicture, draftFor, type PicturePlace, resumePictures } from '@/profile/picture/changePicture';
import { loadLatest, loadOwnStories, loadScheduled } from '@/publishing/api';
import type { OpinionPayload, StoryPayload } from '@/publishing/payloads';
import { publishOpinion } from '@/publishing/publishOpinion';
import { publishStory } from '@/publishing/publishStory';
import { resumePublishing } from '@/publishing/resumePublishing';
import { opinionOutbox } from '@/publishing/useOpinionContext';
import { storyOutbox } from '@/publishing/useStoryContext';
import { fetchAllComments } from '../dev/unused/fetchAllComments';
import { dev, withLocalBackEnd } from './localBackEnd';
import { dice, troubledNetwork } from './troubledNetwork';

jest.mock('@/platform/dialogs');
jest.mock('@/publishing/showPublished');
jest.mock('@/platform/files', () => jest.requireActual('./nodeForms').files);

withLocalBackEnd();
setMaxListeners(0); // much waits for the end of the session

/** Longer by hand: `WALKS=300 npx jest tests/publishing`. */
const WALKS = Number(process.env.WALKS ?? 4);
const STEPS = 30;

const picture = mediaFile(resolve('backend/media/photos/fig.jpg'));
const opinion: OpinionPayload = {
  ...{ sond_caption: '', sond_background: '#FFFFFF', sond_place_name: null, sond_media_download: 1, sond_diffusion: 0 },
  ...{ sond_group: 0, sond_validity: 'THREE_DAYS', sond_country: [], publishingMoment: null, sond_audio: null },
  ...{ sond_media: null, attachments: [], choices: [] },
};
const story: StoryPayload = { text: '', background: '#D60707', isPrivate: false, attachment: null };
const tomorrow = () => new Date(Date.now() + 86_400_000).toISOString();
const place = (): PicturePlace => ({ type: 'profil', user: session.state().user });

async function walk(seed: number) {
  const below = dice(seed);
  const one = <Item>(...items: Item[]) => items[below(items.length)]!;
  const api = storage.fallbackBaseApi.get();
  const tokenOf = async (username: string) => (await dev<{ access_token: string }>('as', { username })).access_token;
  const tokens = { awa: await tokenOf('awa'), ben: await tokenOf('ben') };
  const [commented] = (await loadLatest(session.state().user.user_id, 0)) as [OpinionRecord];
  const meant: Record<keyof typeof tokens, string[]> = { awa: [], ben: [] };
  let name: keyof typeof tokens = 'awa';

  const network = troubledNetwork();
  let isOnline = true;
  // How bad it is changes from time to time: at the worst nothing gets through, and no search either.
  let trouble = 5;
  network.fate = () => ({ how: below(10) < trouble ? one('drop', 'lose') : undefined, ms: below(3000) });

  /** "Try again"; the dialog of a picture offers what has failed by itself. */
  jest.mocked(showAlert).mockImplementation((_title, _text, { buttons } = {}) => {
    const press = buttons?.[1]?.onPress ?? (() => void changePicture(place(), draftFor(place())));
    setTimeout(press, below(2000));
  });

  function goOn() {
    resumePublishing(isOnline);
    resumePictures(isOnline);
    resumeComments(isOnline);
  }
  /** "Try again" beside each that has failed. */
  function sendCommentsAgain() {
    for (const { target, draft } of comments().getState().failed) void sendComment(target, draft);
  }
  async function changeTo(next: typeof name) {
    name = next;
    await network.calmly(async () => {
      await signOut();
      storage.fallbackBaseApi.set(api);
      await signIn(tokens[name]);
      await refreshUser();
    });
    goOn();
  }

  // Much of it looks alike.
  const publications = [
    function anOpinion() {
      const sond_caption = one('Oui', 'Non');
      const publishingMoment = one(null, null, tomorrow());
      void publishOpinion({ ...opinion, sond_caption, publishingMoment, sond_media: one(null, picture) });
      return sond_caption;
    },
    function aStory() {
      const text = one('', 'Un mot');
      const attachment = text ? one(null, picture) : picture;
      void publishStory({ ...story, text, attachment });
      return `story ${text || 'null'} ${attachment?.kind ?? null}`;
    },
    function aComment() {
      const text = one('Oui', 'Non');
      void sendComment({ opinion: commented, com_type: 'c' }, { text, file: one(undefined, picture) });
      return `comment ${text}`;
    },
    function aPicture() {
      if (draftFor(place()).picture) return null; // it would take the place of what has failed
      const caption = `Photo ${meant[name].length}`;
      void changePicture(place(), { picture, caption, isPublished: true });
      // The button waits for the one before.
      return JSON.stringify(storage.unsentPublications.get()).includes(caption) ? caption : null;
    },
  ];
  const worsenOrMend = () => void (trouble = below(11));
  const deeds: (() => unknown)[] = [
    worsenOrMend,
    worsenOrMend,
    function loseOrFindNetwork() {
      isOnline = below(3) > 0;
      network.setOnline(isOnline);
      goOn();
    },
    function restart() {
      const { access_token, user } = session.state();
      session.dispatch({ type: 'SIGN_OUT' });
      session.dispatch({ type: 'RESTORE_TOKEN', payload: access_token });
      session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
      goOn();
    },
    () => changeTo(name === 'awa' ? 'ben' : 'awa'),
  ];

  for (let step = 0; step < STEPS; step++) {
    const look = below(2) ? one(...publications)() : await one(...deeds)();
    if (typeof look === 'string') meant[name].push(look);
    await network.pass(below(4000));
    if (below(2)) sendCommentsAgain();
  }

  trouble = 0;
  isOnline = true;
  network.setOnline(true);
  const arrived: typeof meant = { awa: [], ben: [] };
  const left: unknown[] = [];
  for (const account of ['awa', 'ben'] as const) {
    await changeTo(account);
    await network.pass(60_000);
    sendCommentsAgain();
    await network.pass(60_000);
    left.push(...opinionOutbox.operations.getState(), ...storyOutbox.operations.getState());
    left.push(...(storage.unsentPublications.get() ?? []));
    await network.calmly(async () => {
      const opinions = [...(await loadScheduled()), ...(await loadLatest(session.state().user.user_id, 0, 0))];
      const stories = (await loadOwnStories()).filter((row) => row.caption_text_background === story.background);
      const { user_id } = session.state().user;
      const isWritten = ({ com_user, com_text }: CommentRecord) => com_user === user_id && /^(Oui|Non)$/.test(com_text);
      const written = (await fetchAllComments(commented.sond_id))!.filter(isWritten);
      arrived[account] = [
        ...opinions.map((row) => row.sond_caption).filter((caption) => /^(Oui|Non|Photo \d+)$/.test(caption)),
        ...written.map((row) => `comment ${row.com_text}`),
        ...stories.map((row) => `story ${row.caption_text} ${row.attach_type}`),
      ].sort();
    });
    meant[account].sort();
  }
  network.end();
  return { meant, arrived, left };
}

const seeds = Array.from({ length: WALKS }, (_, place) => place + 1);

test.each(seeds)(
  'however the network fails, all that was published is there once: walk %i',
  async (seed) => {
    const { meant, arrived, left } = await walk(seed);
    expect({ arrived, left }).toEqual({ arrived: meant, left: [] });
    publications += meant.awa.length + meant.ben.length;
  },
  30_000,
);

let publications = 0;
if (process.env.WALKS) afterAll(() => console.info(`${publications} publications arrived once in ${WALKS} walks`));
