import { setMaxListeners } from 'node:events';
import { resolve } from 'node:path';
import type { upload } from '@/core/api/upload';
import { setAside } from '@/core/session/aside';
import { session } from '@/core/session/session';
import { clearStorage, storage } from '@/core/storage/storage';
import { showAlert } from '@/platform/dialogs';
import { mediaFile } from '@/platform/mediaFile';
import { changePicture, draftFor, type Place, resumePictures } from '@/profile/picture/changePicture';
import { dev, signInAs, withLocalBackEnd } from '../../tests/localBackEnd';
import { loadLatest, loadOwnStories, loadScheduled } from './api';
import type { OpinionPayload, StoryPayload } from './payloads';
import { publishOpinion } from './publishOpinion';
import { publishStory } from './publishStory';
import { resumePublishing } from './resumePublishing';
import { opinionOutbox } from './useOpinionContext';
import { storyOutbox } from './useStoryContext';

// Random publications, of which many look alike, while answers are lost, the search for them fails too, the app ends and
// accounts change. More walks: SEEDS=500 npx jest publishing/walk
const SEEDS = Number(process.env.SEEDS ?? 4);
const STEPS = 14;

jest.mock('@/platform/dialogs');
jest.mock('./showPublished');
jest.mock('@/platform/files', () => jest.requireActual('../../tests/nodeForms').files);
jest.mock('@/core/api/retry', () => {
  const real = jest.requireActual('@/core/api/retry');
  const faster = (ms: number) => ms / 100;
  return {
    retry: (work: unknown, { delaysMs = [1000, 2000, 4000], ...options } = {}) =>
      real.retry(work, { ...options, delaysMs: delaysMs.map(faster) }),
    pause: (ms: number, signal: AbortSignal) => real.pause(faster(ms), signal),
  };
});
const mockUploads = new Set<object>();
jest.mock('@/core/api/upload', () => ({
  async upload(...request: Parameters<typeof upload>) {
    mockUploads.add(request);
    const real = jest.requireActual<{ upload: typeof upload }>('@/core/api/upload');
    return real.upload(...request).finally(() => mockUploads.delete(request));
  },
}));

withLocalBackEnd();
setMaxListeners(0); // much waits for the end of the session

const pass = (ms = 5) => new Promise((ready) => setTimeout(ready, ms));
/** Whatever trouble is left. */
async function surely<Result>(work: () => Promise<Result>): Promise<Result> {
  return work().catch(() => surely(work));
}
async function until(isSo: () => boolean) {
  while (!isSo()) await pass();
}

function randomOf(seed: number) {
  let state = seed * 7919;
  return <Item>(...items: Item[]): Item => {
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return items[Math.floor((state / 2 ** 32) * items.length)]!;
  };
}

const picture = mediaFile(resolve('backend/media/photos/fig.jpg'));
const opinion: OpinionPayload = {
  ...{ sond_caption: '', sond_background: '#FFFFFF', sond_place_name: null, sond_media_download: 1, sond_diffusion: 0 },
  ...{ sond_group: 0, sond_validity: 'THREE_DAYS', sond_country: [], publishingMoment: null, sond_audio: null },
  ...{ sond_media: null, attachments: [], choices: [] },
};
const story: StoryPayload = { text: '', background: '#D60707', isPrivate: false, attachment: null };
const place = (): Place => ({ type: 'profil', user: session.state().user });

function goOn() {
  resumePublishing();
  resumePictures();
}

/** The system ends the app: nothing runs any more, and only what is stored is left. */
function restart() {
  const { access_token, user } = session.state();
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: access_token });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: user });
  goOn();
}

async function changeTo(name: string) {
  const api = storage.fallbackBaseApi.get();
  const { user_id } = session.state().user;
  session.dispatch({ type: 'SIGN_OUT' });
  setAside(user_id);
  clearStorage();
  storage.fallbackBaseApi.set(api);
  await surely(() => signInAs(name));
  goOn();
}

const posts = ['api/opinions/v2/store', 'api/story', 'api/users/profile-image'];
const searches = ['api/opinions/queued', 'api/profile/user-profile-opinions/{id}', 'api/story', 'api/get-user'];

it.each(Array.from({ length: SEEDS }, (_, seed) => seed + 1))(
  'all is there once in the end (walk %i)',
  async (seed) => {
    const choose = randomOf(seed);
    let name = 'awa';
    const wanted: Record<string, string[]> = { awa: [], ben: [] };
    /** "Try again"; the dialog of a picture offers what has failed by itself. */
    jest.mocked(showAlert).mockImplementation((_title, _text, options) => {
      const press = options?.buttons?.at(-1)?.onPress ?? (() => void changePicture(place(), draftFor(place())));
      void Promise.resolve().then(press);
    });

    const steps = {
      opinion() {
        const sond_caption = choose('Un', 'Deux');
        wanted[name]!.push(sond_caption);
        const publishingMoment = choose(null, null, new Date(Date.now() + 86_400_000).toISOString());
        void publishOpinion({ ...opinion, sond_caption, publishingMoment, sond_media: choose(null, picture) });
      },
      story() {
        const text = choose('', 'Mot');
        const attachment = text ? choose(null, picture) : picture;
        wanted[name]!.push(`story ${text || 'null'} ${attachment?.kind ?? null}`);
        void publishStory({ ...story, text, attachment });
      },
      picture() {
        const caption = `Photo ${wanted[name]!.length}`;
        void changePicture(place(), { picture, caption, isPublished: true });
        // One at a time: the button waits for the one before.
        if (JSON.stringify(storage.unsentPublications.get()).includes(caption)) wanted[name]!.push(caption);
      },
      trouble: () =>
        Promise.all([
          dev('rule', { method: 'POST', path: choose(...posts), times: 1, [choose('lose', 'lose', 'drop')]: true }),
          dev('rule', { method: 'GET', path: choose(...searches), times: choose(1, 2, 5), drop: true }),
          dev('rule', { method: 'GET', path: choose(...searches), times: choose(1, 2), status: 500 }),
        ]),
      rest: () => pass(choose(5, 50, 200)),
      async restart() {
        await until(() => mockUploads.size === 0); // what a server still works on when the app is back can't be known
        restart();
      },
      async change() {
        await until(() => mockUploads.size === 0);
        name = name === 'awa' ? 'ben' : 'awa';
        await changeTo(name);
      },
    };
    const { trouble, opinion: write, story: show } = steps;
    const ways = [trouble, trouble, write, write, show, show, steps.picture, steps.rest, steps.restart, steps.change];
    for (let step = 0; step < STEPS; step++) await choose(...ways)();

    for (const account of [name, name === 'awa' ? 'ben' : 'awa']) {
      if (account !== name) await steps.change();
      await until(() => !storage.unsentPublications.get()?.length);
      expect([...opinionOutbox.operations.getState(), ...storyOutbox.operations.getState()]).toEqual([]);
      const isOurs = (caption: string) => /^(Un|Deux|Photo \d+)$/.test(caption);
      const { user_id } = session.state().user;
      const opinions = [...(await surely(() => loadScheduled())), ...(await surely(() => loadLatest(user_id, 0, 0)))];
      const stories = (await surely(() => loadOwnStories())).filter(
        (row) => row.caption_text_background === story.background,
      );
      const there = [
        ...opinions.map((row) => row.sond_caption).filter(isOurs),
        ...stories.map((row) => `story ${row.caption_text} ${row.attach_type}`),
      ];
      expect(there.sort()).toEqual(wanted[account]!.sort());
    }
  },
);
