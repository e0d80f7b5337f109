import { session } from '@/core/session/session';
import { clearStorage, storage } from '@/core/storage/storage';
import { mediaFile } from '@/platform/mediaFile';
import { sweepUnsentFiles } from '@/platform/unsentFiles';
import { unsentFolder } from '@/platform/unsentFolder';
import { restartSession } from '../../../tests/restartSession';
import { emptyDraft, type OpinionDraft } from './draft';
import { composerDraft, addShared } from './composerDrafts';
import { payloadOf } from './payloadOf';

const foot = { ago_id: 4, ago_title: 'Foot', ago_private: 1 } as const;
const music = { ago_id: 5, ago_title: 'Musique', ago_private: 0 } as const;
const picture = { type: 'addMedia', file: mediaFile('file:///a.jpg') } as const;

const tomorrow = new Date(Date.now() + 86_400_000).toISOString();

const write = (text: string, opinion = composerDraft()) => opinion.dispatch({ type: 'caption', text });
const captionOf = (opinion = composerDraft()) => opinion.getState().sond_caption;
function leaves(opinion = composerDraft()) {
  const { sond_caption, sond_diffusion, sond_group } = payloadOf(opinion.getState());
  return [sond_caption, sond_diffusion, sond_group];
}

/** Only what is stored is left of the drafts. */
beforeEach(() => {
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  clearStorage();
});

test('each place has a draft of its own, which is for whom it was opened, also after a restart', () => {
  expect(leaves(composerDraft(foot))).toEqual(['', 1, 4]);
  write('Match', composerDraft(foot));
  composerDraft(foot).dispatch({ type: 'set', to: { publishingMoment: tomorrow } });
  write('Mangue');
  composerDraft().dispatch({ type: 'audience', option: 'Private' });
  write('Concert', composerDraft(music));
  composerDraft(music).dispatch({ type: 'audience', option: 'Public' });
  expect(composerDraft().getState().publishingMoment).toBeNull();
  const all = () => [composerDraft(), composerDraft(foot), composerDraft(music)].map(leaves);
  const written = [
    ['Mangue', 1, 0],
    ['Match', 1, 4],
    ['Concert', 0, 0],
  ];
  expect(all()).toEqual(written);
  restartSession();
  expect(all()).toEqual(written);
});

test('called off, an opinion leaves its words and their audience there; cleared or published, nothing', () => {
  write('Mangue');
  composerDraft().dispatch({ type: 'audience', option: 'Private' });
  composerDraft().dispatch(picture);
  composerDraft().cancel();
  expect(payloadOf(composerDraft().getState())).toMatchObject({
    sond_caption: 'Mangue',
    sond_diffusion: 1,
    sond_media: null,
  });
  composerDraft().end();
  expect(leaves()).toEqual(['', 0, 0]);
  write('Match', composerDraft(foot));
  write('', composerDraft(foot));
  expect([storage.opinionDraft('4').get(), leaves(composerDraft(foot))]).toEqual([undefined, ['', 1, 4]]);
});

test('a poll comes back with its caption after a restart, and not after "Annuler"', () => {
  write('Quel fruit ?');
  composerDraft().dispatch({ type: 'set', to: { pollEnabled: true } });
  composerDraft().dispatch({ type: 'choice', slot: 'CHOICE_2', text: 'Mangue' });
  const choices = () => payloadOf(composerDraft().getState()).choices.map(({ label }) => label);
  restartSession();
  expect(choices()).toEqual(['', 'Mangue', '', '', '', '']);
  composerDraft().cancel();
  expect([captionOf(), choices()]).toEqual(['Quel fruit ?', []]);
  composerDraft().dispatch({ type: 'set', to: { pollEnabled: true } });
  expect(choices()).toEqual(['', '', '', '', '', '']);
});

test.each([
  ['a restart', restartSession],
  ['"Annuler"', () => composerDraft().cancel()],
])('the publishing time comes back after %s, until it has passed', (_, comeBack) => {
  const returned = () => {
    comeBack();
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
  const forBuddies = { type: 'audience', option: 'Private' } as const;
  const comesBack = [restartSession, () => composerDraft().composerClosed(), () => composerDraft().cancel()];

  test.each(comesBack)('takes what came back with old words, and leaves what was chosen since: %#', (comeBack) => {
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch({ type: 'choice', slot: 'CHOICE_1', text: 'Oui' });
    comeBack();
    composerDraft().dispatch({ type: 'set', to: { sondPlaceName: 'Cotonou' } });
    composerDraft().clear();
    expect(composerDraft().getState()).toEqual({ ...emptyDraft, sondPlaceName: 'Cotonou' });
    for (const words of ['Ananas', 'Papaye']) {
      composerDraft().dispatch(forBuddies);
      write(words);
      composerDraft().clear();
      expect(leaves()).toEqual(['', 1, 0]);
    }
  });

  test("in an agora's composer, words for everybody are followed by words for its members", () => {
    write('Match', composerDraft(foot));
    composerDraft(foot).dispatch({ type: 'audience', option: 'Public' });
    restartSession();
    composerDraft(foot).clear();
    expect(leaves(composerDraft(foot))).toEqual(['', 1, 4]);
  });

  test('a picture stays, for whom it was, and its audience goes with it, unless it was chosen since', () => {
    const remove = { type: 'removeMedia', slot: 'sond_picture' } as const;
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch(picture);
    composerDraft().composerClosed();
    composerDraft().clear();
    expect(payloadOf(composerDraft().getState())).toMatchObject({ sond_diffusion: 1, sond_media: picture.file });
    composerDraft().dispatch(remove);
    expect(leaves()).toEqual(['', 0, 0]);

    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch(picture);
    composerDraft().dispatch(remove);
    expect(leaves()).toEqual(['', 1, 0]);
  });

  test('the picture of a choice is no content while the poll is off', () => {
    write('Mangue');
    composerDraft().dispatch(forBuddies);
    composerDraft().dispatch({ ...picture, slot: 'CHOICE_1' });
    composerDraft().composerClosed();
    composerDraft().clear();
    expect(leaves()).toEqual(['', 0, 0]);
  });
});

test('choices count as words only while the poll is on', () => {
  composerDraft().dispatch({ type: 'audience', option: 'Private' });
  composerDraft().dispatch({ type: 'set', to: { pollEnabled: true } });
  composerDraft().dispatch({ type: 'choice', slot: 'CHOICE_1', text: 'Oui' });
  restartSession();
  expect(leaves()).toEqual(['', 1, 0]);
  composerDraft().dispatch({ type: 'set', to: { pollEnabled: false } });
  restartSession();
  expect(leaves()).toEqual(['', 0, 0]);
});

test('settings without words or files end with their composer, and with the app', () => {
  composerDraft(foot).dispatch({ type: 'audience', option: 'Public' });
  composerDraft(foot).composerClosed();
  expect(leaves(composerDraft(foot))).toEqual(['', 1, 4]);
  composerDraft(foot).dispatch({ type: 'audience', option: 'Public' });
  composerDraft(foot).dispatch(picture);
  composerDraft(foot).composerClosed();
  expect(leaves(composerDraft(foot))).toEqual(['', 0, 0]);
  restartSession();
  expect(leaves(composerDraft(foot))).toEqual(['', 1, 4]);
});

test('shared words come before the own ones until they are called off or cleared, and take what follows', () => {
  write('Mangue');
  addShared({ text: 'a.example' });
  addShared({ text: 'b.example' });
  expect(captionOf()).toBe('a.example b.example');
  composerDraft().cancel();
  addShared({ file: picture.file });
  expect(payloadOf(composerDraft().getState())).toMatchObject({ sond_caption: 'Mangue', sond_media: picture.file });
  addShared({ text: 'a.example' }, composerDraft());
  expect(captionOf()).toBe('Mangue a.example');
  addShared({ text: 'c.example' });
  composerDraft().dispatch(picture);
  write('');
  expect(captionOf()).toBe(''); // the picture is still there
  composerDraft().dispatch({ type: 'removeMedia', slot: 'sond_picture' });
  expect(captionOf()).toBe('Mangue a.example');
});

test('an open composer shows what is given back, and loses it when that leaves once more', () => {
  const inView = composerDraft(foot);
  const saved = storage.opinionDraft('4');
  saved.set({ ...emptyDraft, sond_caption: 'Refusée' });
  expect(leaves(inView)).toEqual(['Refusée', 0, 0]);
  saved.set(null);
  expect(leaves(inView)).toEqual(['', 1, 4]);
});

test('a picture that came back with words is still there to be sent, whatever is changed in them after a restart', async () => {
  jest.spyOn(unsentFolder, 'names').mockResolvedValue(['unsent-1.jpg']);
  const remove = jest.spyOn(unsentFolder, 'remove').mockResolvedValue();
  const media = { sond_picture: mediaFile('file:///unsent/unsent-1.jpg') };
  const left: OpinionDraft = { ...emptyDraft, sond_caption: 'Un vers', media };
  storage.opinionDraft('tab').set(left);
  composerDraft().dispatch({ type: 'audience', option: 'Private' });
  await sweepUnsentFiles();
  expect(remove).not.toHaveBeenCalled();
});

test('nothing that comes late from an ended session is saved', () => {
  const late = composerDraft();
  restartSession();
  late.dispatch(picture);
  expect(storage.opinionDraft('tab').get()).toBeUndefined();
});

test('the caption that an older version has left goes on in the tab, once', () => {
  storage.cacheSondCaption.set('Ancienne');
  expect(captionOf()).toBe('Ancienne');
  composerDraft().end();
  restartSession();
  expect(captionOf()).toBe('');
});
