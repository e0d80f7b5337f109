import { session } from '@/core/session/session';
import { clearStorage, storage } from '@/core/storage/storage';
import { mediaFile } from '@/platform/mediaFile';
import { sweepUnsentFiles } from '@/platform/unsentFiles';
import { unsentFolder } from '@/platform/unsentFolder';
import { emptyDraft, type OpinionDraft } from './draft';
import { newOpinion, takeShared } from './newOpinions';
import { payloadOf } from './payloadOf';

const foot = { ago_id: 4, ago_title: 'Foot', ago_private: 1 } as const;
const music = { ago_id: 5, ago_title: 'Musique', ago_private: 0 } as const;
const picture = { type: 'addMedia', file: mediaFile('file:///a.jpg') } as const;

const write = (text: string, opinion = newOpinion()) => opinion.dispatch({ type: 'caption', text });
const captionOf = (opinion = newOpinion()) => opinion.getState().sond_caption;
function leaves(opinion = newOpinion()) {
  const { sond_caption, sond_diffusion, sond_group } = payloadOf(opinion.getState());
  return [sond_caption, sond_diffusion, sond_group];
}

/** Only what is stored is left of the drafts. */
function restart() {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: `${Math.random()}` });
}

beforeEach(() => {
  restart();
  clearStorage();
});

test('each place has a draft of its own, which is for whom it was opened, also after a restart', () => {
  expect(leaves(newOpinion(foot))).toEqual(['', 1, 4]);
  write('Match', newOpinion(foot));
  newOpinion(foot).dispatch({ type: 'set', to: { publishingMoment: new Date() } });
  write('Mangue');
  newOpinion().dispatch({ type: 'audience', option: 'Private' });
  write('Concert', newOpinion(music));
  newOpinion(music).dispatch({ type: 'audience', option: 'Public' });
  expect(newOpinion().getState().publishingMoment).toBeNull();
  const all = () => [newOpinion(), newOpinion(foot), newOpinion(music)].map(leaves);
  const written = [
    ['Mangue', 1, 0],
    ['Match', 1, 4],
    ['Concert', 0, 0],
  ];
  expect(all()).toEqual(written);
  restart();
  expect(all()).toEqual(written);
});

test('called off, an opinion leaves its words and their audience there; cleared or published, nothing', () => {
  write('Mangue');
  newOpinion().dispatch({ type: 'audience', option: 'Private' });
  newOpinion().dispatch(picture);
  newOpinion().callOff();
  expect(payloadOf(newOpinion().getState())).toMatchObject({
    sond_caption: 'Mangue',
    sond_diffusion: 1,
    sond_media: null,
  });
  newOpinion().end();
  expect(leaves()).toEqual(['', 0, 0]);
  write('Match', newOpinion(foot));
  write('', newOpinion(foot));
  expect([storage.opinionDraft('4').get(), leaves(newOpinion(foot))]).toEqual([undefined, ['', 1, 4]]);
});

test("a poll's words come back with the caption", () => {
  write('Quel fruit ?');
  newOpinion().dispatch({ type: 'set', to: { pollEnabled: true } });
  newOpinion().dispatch({ type: 'choice', slot: 'CHOICE_2', text: 'Mangue' });
  const choices = () => payloadOf(newOpinion().getState()).choices.map(({ label }) => label);
  restart();
  expect(choices()).toEqual(['', 'Mangue', '', '', '', '']);
  newOpinion().callOff();
  expect(choices()).toHaveLength(6);
});

describe('"Effacer"', () => {
  const forBuddies = { type: 'audience', option: 'Private' } as const;
  const comesBack = [restart, () => newOpinion().rest(), () => newOpinion().callOff()];

  test.each(comesBack)('takes what came back with old words, and leaves what was chosen since: %#', (comeBack) => {
    write('Mangue');
    newOpinion().dispatch(forBuddies);
    newOpinion().dispatch({ type: 'choice', slot: 'CHOICE_1', text: 'Oui' });
    comeBack();
    newOpinion().dispatch({ type: 'set', to: { sondPlaceName: 'Cotonou' } });
    newOpinion().clear();
    expect(newOpinion().getState()).toEqual({ ...emptyDraft, sondPlaceName: 'Cotonou' });
    for (const words of ['Ananas', 'Papaye']) {
      newOpinion().dispatch(forBuddies);
      write(words);
      newOpinion().clear();
      expect(leaves()).toEqual(['', 1, 0]);
    }
  });

  test("in an agora's composer, words for everybody are followed by words for its members", () => {
    write('Match', newOpinion(foot));
    newOpinion(foot).dispatch({ type: 'audience', option: 'Public' });
    restart();
    newOpinion(foot).clear();
    expect(leaves(newOpinion(foot))).toEqual(['', 1, 4]);
  });

  test('a picture stays, for whom it was', () => {
    write('Mangue');
    newOpinion().dispatch(forBuddies);
    newOpinion().dispatch(picture);
    newOpinion().rest();
    newOpinion().clear();
    expect(payloadOf(newOpinion().getState())).toMatchObject({ sond_diffusion: 1, sond_media: picture.file });
  });
});

test('settings without words or files end with their composer, and with the app', () => {
  newOpinion(foot).dispatch({ type: 'audience', option: 'Public' });
  newOpinion(foot).rest();
  expect(leaves(newOpinion(foot))).toEqual(['', 1, 4]);
  newOpinion(foot).dispatch({ type: 'audience', option: 'Public' });
  newOpinion(foot).dispatch(picture);
  newOpinion(foot).rest();
  expect(leaves(newOpinion(foot))).toEqual(['', 0, 0]);
  restart();
  expect(leaves(newOpinion(foot))).toEqual(['', 1, 4]);
});

test('shared words come before the own ones until they are called off or cleared, and take what follows', () => {
  write('Mangue');
  takeShared({ text: 'a.example' });
  takeShared({ text: 'b.example' });
  expect(captionOf()).toBe('a.example b.example');
  newOpinion().callOff();
  takeShared({ file: picture.file });
  expect(payloadOf(newOpinion().getState())).toMatchObject({ sond_caption: 'Mangue', sond_media: picture.file });
  takeShared({ text: 'a.example' }, newOpinion());
  expect(captionOf()).toBe('Mangue a.example');
  takeShared({ text: 'c.example' });
  newOpinion().dispatch(picture);
  write('');
  expect(captionOf()).toBe(''); // the picture is still there
  newOpinion().dispatch({ type: 'removeMedia', slot: 'sond_picture' });
  expect(captionOf()).toBe('Mangue a.example');
});

test('an open composer shows what is given back, and loses it when that leaves once more', () => {
  const inView = newOpinion(foot);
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
  newOpinion().dispatch({ type: 'audience', option: 'Private' });
  await sweepUnsentFiles();
  expect(remove).not.toHaveBeenCalled();
});

test('nothing that comes late from an ended session is saved', () => {
  const late = newOpinion();
  restart();
  late.dispatch(picture);
  expect(storage.opinionDraft('tab').get()).toBeUndefined();
});

test('the caption that an older version has left goes on in the tab, once', () => {
  storage.cacheSondCaption.set('Ancienne');
  expect(captionOf()).toBe('Ancienne');
  newOpinion().end();
  restart();
  expect(captionOf()).toBe('');
});
