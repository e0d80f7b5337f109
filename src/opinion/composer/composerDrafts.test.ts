import { attachFile } from '@/core/media/pendingFiles';
import { session } from '@/core/session/session';
import { clearStorage, storage } from '@/core/storage/storage';
import { mediaFile } from '@/platform/mediaFile';
import { sweepUnsentFiles } from '@/platform/unsentFiles';
import { unsentFolder } from '@/platform/unsentFolder';
import { restartSession } from '../../../tests/restartSession';
import { addShared, composerDraft } from './composerDrafts';
import { emptyDraft, type OpinionDraft } from './draft';
import { payloadOf } from './payloadOf';

const foot = { ago_id: 4, ago_title: 'Foot', ago_private: 1 } as const;
const music = { ago_id: 5, ago_title: 'Musique', ago_private: 0 } as const;
const addPicture = { type: 'addMedia', file: mediaFile('file:///a.jpg') } as const;
const removePicture = { type: 'removeMedia', slot: 'sond_picture' } as const;
const forEverybody = { type: 'audience', option: 'Public' } as const;
const forBuddies = { type: 'audience', option: 'Private' } as const;
const setPoll = (pollEnabled: boolean) => ({ type: 'set', to: { pollEnabled } }) as const;
const tomorrow = new Date(Date.now() + 86_400_000).toISOString();

const write = (text: string, draft = composerDraft()) => draft.dispatch({ type: 'caption', text });
const captionOf = (draft = composerDraft()) => draft.getState().sond_caption;

/** Chooses a file that doesn't arrive during the test. */
const chooseSlowFile = (form = composerDraft()) =>
  void attachFile({ form, kind: 'media' }, () => new Promise(() => {}), jest.fn());

/** What would be published, and for whom. */
function contentOf(draft = composerDraft()) {
  const { sond_caption, sond_diffusion, sond_group } = payloadOf(draft.getState());
  const members = sond_diffusion === 1 && sond_group > 0 && `agora ${sond_group}`;
  return { text: sond_caption, for: members || (sond_diffusion === 1 ? 'buddies' : 'everybody') };
}

beforeEach(() => {
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  clearStorage();
});

test('the tab and each agora have their own draft, which keeps its audience, also after a restart', () => {
  expect(contentOf(composerDraft(foot))).toEqual({ text: '', for: 'agora 4' });
  write('Match', composerDraft(foot));
  composerDraft(foot).dispatch({ type: 'set', to: { publishingMoment: tomorrow } });
  write('Mangue');
  composerDraft().dispatch(forBuddies);
  write('Concert', composerDraft(music));
  composerDraft(music).dispatch(forEverybody);
  expect(composerDraft().getState().publishingMoment).toBeNull();
  const all = () => [composerDraft(), composerDraft(foot), composerDraft(music)].map(contentOf);
  const written = [
    { text: 'Mangue', for: 'buddies' },
    { text: 'Match', for: 'agora 4' },
    { text: 'Concert', for: 'everybody' },
  ];
  expect(all()).toEqual(written);
  restartSession();
  expect(all()).toEqual(written);
});

test('"Annuler" keeps the text and its audience; nothing is kept when an opinion is published or its text deleted', () => {
  write('Mangue');
  composerDraft().dispatch(forBuddies);
  composerDraft().dispatch(addPicture);
  composerDraft().cancel();
  expect(payloadOf(composerDraft().getState())).toMatchObject({
    sond_caption: 'Mangue',
    sond_diffusion: 1,
    sond_media: null,
  });
  composerDraft().end();
  expect(contentOf()).toEqual({ text: '', for: 'everybody' });
  write('Match', composerDraft(foot));
  write('', composerDraft(foot));
  expect(storage.opinionDraft('4').get()).toBeUndefined();
  expect(contentOf(composerDraft(foot))).toEqual({ text: '', for: 'agora 4' });
});

test('a poll returns with its caption after a restart, but not after "Annuler"', () => {
  write('Quel fruit ?');
  composerDraft().dispatch(setPoll(true));
  composerDraft().dispatch({ type: 'choice', slot: 'CHOICE_2', text: 'Mangue' });
  const choices = () => payloadOf(composerDraft().getState()).choices.map(({ label }) => label);
  restartSession();
  expect(choices()).toEqual(['', 'Mangue', '', '', '', '']);
  composerDraft().cancel();
  expect({ caption: captionOf(), choices: choices() }).toEqual({ caption: 'Quel fruit ?', choices: [] });
  composerDraft().dispatch(setPoll(true));
  expect(choices()).toEqual(['', '', '', '', '', '']);
});

test.each([
  ['a restart', restartSession],
  ['"Annuler"', () => composerDraft().cancel()],
])('after %s, the publishing time returns if it is still in the future', (_, leave) => {
  const returned = () => {
    leave();
    composerDraft().composerOpened();
    return payloadOf(composerDraft().getState()).publishingMoment;
  };
  write('Mangue');
  composerDraft().dispatch({ type: 'set', to: { publishingMoment: tomorrow } });
  expect(returned()).toBe(tomorrow);
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.parse(tomorrow) + 1);
  expect(returned()).toBeNull();
  clock.mockRestore();
});

describe('"Effacer"', () => {
  test.each([
    ['a restart', restartSession],
    ['the composer was closed', () => composerDraft().composerClosed()],
    ['"Annuler"', () => composerDraft().cancel()],
  ])('after %s, resets the settings of the old text, but not those chosen since', (_, leave) => {
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch({ type: 'choice', slot: 'CHOICE_1', text: 'Oui' });
    leave();
    composerDraft().dispatch({ type: 'set', to: { sondPlaceName: 'Cotonou' } });
    composerDraft().clear();
    expect(composerDraft().getState()).toEqual({ ...emptyDraft, sondPlaceName: 'Cotonou' });
    for (const text of ['Ananas', 'Papaye']) {
      composerDraft().dispatch(forBuddies);
      write(text);
      composerDraft().clear();
      expect(contentOf()).toEqual({ text: '', for: 'buddies' });
    }
  });

  test("in an agora's composer, the next text is for the members again, although the deleted one was public", () => {
    write('Match', composerDraft(foot));
    composerDraft(foot).dispatch(forEverybody);
    restartSession();
    composerDraft(foot).clear();
    expect(contentOf(composerDraft(foot))).toEqual({ text: '', for: 'agora 4' });
  });

  test('keeps a picture with its audience. Removing the picture resets an old audience, but not a newly chosen one', () => {
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch(addPicture);
    composerDraft().composerClosed();
    composerDraft().clear();
    expect(payloadOf(composerDraft().getState())).toMatchObject({ sond_diffusion: 1, sond_media: addPicture.file });
    composerDraft().dispatch(removePicture);
    expect(contentOf()).toEqual({ text: '', for: 'everybody' });

    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch(addPicture);
    composerDraft().dispatch(removePicture);
    expect(contentOf()).toEqual({ text: '', for: 'buddies' });
  });

  test('keeps the audience of a picture that is still arriving', () => {
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch(addPicture);
    composerDraft().composerClosed();
    chooseSlowFile();
    composerDraft().clear();
    composerDraft().dispatch(removePicture);
    expect(contentOf()).toEqual({ text: '', for: 'buddies' });
  });

  test("ignores a choice's picture while the poll is off", () => {
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch({ ...addPicture, slot: 'CHOICE_1' });
    composerDraft().composerClosed();
    composerDraft().clear();
    expect(contentOf()).toEqual({ text: '', for: 'everybody' });
  });
});

test('the choices of a poll keep the settings of a draft only while the poll is on', () => {
  composerDraft().dispatch(forBuddies);
  composerDraft().dispatch(setPoll(true));
  composerDraft().dispatch({ type: 'choice', slot: 'CHOICE_1', text: 'Oui' });
  restartSession();
  expect(contentOf()).toEqual({ text: '', for: 'buddies' });
  composerDraft().dispatch(setPoll(false));
  restartSession();
  expect(contentOf()).toEqual({ text: '', for: 'everybody' });
});

test('without text or files, the settings are reset when the composer closes, and after a restart', () => {
  composerDraft(foot).dispatch(forEverybody);
  composerDraft(foot).composerClosed();
  expect(contentOf(composerDraft(foot))).toEqual({ text: '', for: 'agora 4' });
  composerDraft(foot).dispatch(forEverybody);
  chooseSlowFile(composerDraft(foot));
  composerDraft(foot).composerClosed();
  composerDraft(foot).dispatch(addPicture);
  composerDraft(foot).composerClosed();
  expect(contentOf(composerDraft(foot))).toEqual({ text: '', for: 'everybody' });
  restartSession();
  expect(contentOf(composerDraft(foot))).toEqual({ text: '', for: 'agora 4' });
});

test("the tab shows shared text before the user's own, until it is cancelled or removed", () => {
  write('Mangue');
  addShared({ text: 'a.example' });
  addShared({ text: 'b.example' });
  expect(captionOf()).toBe('a.example b.example');
  composerDraft().cancel();
  addShared({ file: addPicture.file });
  expect(payloadOf(composerDraft().getState())).toMatchObject({ sond_caption: 'Mangue', sond_media: addPicture.file });
  addShared({ text: 'a.example' }, composerDraft());
  expect(captionOf()).toBe('Mangue a.example');
  addShared({ text: 'c.example' });
  composerDraft().dispatch(addPicture);
  write('');
  expect(captionOf()).toBe(''); // the shared draft still has a picture
  composerDraft().dispatch(removePicture);
  expect(captionOf()).toBe('Mangue a.example');
});

test('an open composer shows the text of a failed publication, and removes it when the publication is retried', () => {
  const open = composerDraft(foot);
  const saved = storage.opinionDraft('4');
  saved.set({ ...emptyDraft, sond_caption: 'Refusée' });
  expect(contentOf(open)).toEqual({ text: 'Refusée', for: 'everybody' });
  saved.set(null);
  expect(contentOf(open)).toEqual({ text: '', for: 'agora 4' });
});

test('the file of a restored draft is not deleted when the draft is changed after a restart', async () => {
  jest.spyOn(unsentFolder, 'names').mockResolvedValue(['unsent-1.jpg']);
  const remove = jest.spyOn(unsentFolder, 'remove').mockResolvedValue();
  const media = { sond_picture: mediaFile('file:///unsent/unsent-1.jpg') };
  const stored: OpinionDraft = { ...emptyDraft, sond_caption: 'Un vers', media };
  storage.opinionDraft('tab').set(stored);
  composerDraft().dispatch(forBuddies);
  await sweepUnsentFiles();
  expect(remove).not.toHaveBeenCalled();
});

test('a change that arrives after the session has ended is not saved', () => {
  const draft = composerDraft();
  restartSession();
  draft.dispatch(addPicture);
  expect(storage.opinionDraft('tab').get()).toBeUndefined();
});

test('a caption stored by an older app version appears in the tab, but only once', () => {
  storage.cacheSondCaption.set('Ancienne');
  expect(captionOf()).toBe('Ancienne');
  composerDraft().end();
  restartSession();
  expect(captionOf()).toBe('');
});
