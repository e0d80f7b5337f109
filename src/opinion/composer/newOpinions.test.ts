import { storage } from '@/core/storage/storage';
import { mediaFile } from '@/platform/mediaFile';
import { chooseNewOpinion, endNewOpinion, openNewOpinion } from './newOpinions';
import { payloadOf } from './payloadOf';

const agora = { ago_id: 4, ago_title: 'Foot', ago_private: 0 } as const;
const picture = { type: 'addMedia', file: mediaFile('file:///a.jpg') } as const;

function open(sharedWords?: string) {
  const opinion = chooseNewOpinion(sharedWords);
  openNewOpinion(opinion, {}, undefined, sharedWords);
  return opinion;
}
const captionOf = (sharedWords?: string) => open(sharedWords).getState().sond_caption;
const write = (text: string, opinion = open()) => opinion.dispatch({ type: 'caption', text });

beforeEach(() => {
  for (const words of ['shared', undefined]) endNewOpinion(open(words), 'published');
});

test('an opinion goes on where it was left, with all that is in it, until it is published or called off', () => {
  write('Mangue');
  open().dispatch(picture);
  expect(payloadOf(open().getState())).toMatchObject({ sond_caption: 'Mangue', sond_media: picture.file });
  endNewOpinion(open(), 'calledOff');
  expect(payloadOf(open().getState())).toMatchObject({ sond_caption: 'Mangue', sond_media: null });
  endNewOpinion(open(), 'published');
  expect(captionOf()).toBe('');
});

test('shared words are kept from the first change by hand on, and come before the own ones', () => {
  write('Mangue');
  open('a.example').dispatch({ type: 'agora', agora }); // by itself
  expect(captionOf()).toBe('Mangue');
  open('a.example').dispatch(picture);
  expect([captionOf(), storage.sharedSondCaption.get(), storage.cacheSondCaption.get()]).toEqual([
    'a.example',
    'a.example',
    'Mangue',
  ]);
  expect(captionOf('b.example')).toBe('a.example b.example');
  endNewOpinion(open(), 'calledOff');
  expect(captionOf()).toBe('Mangue');
});

test('opened from an agora, it is published there, also when it was begun elsewhere', () => {
  const target = () => payloadOf(chooseNewOpinion().getState());
  const inAgora = {};
  const comeBack = () => openNewOpinion(chooseNewOpinion(), inAgora, agora);
  comeBack();
  expect(target()).toMatchObject({ sond_diffusion: 1, sond_group: 4 });
  expect(payloadOf(open().getState()).sond_group).toBe(0); // nothing was written for the agora
  write('Mangue');
  comeBack();
  expect(target()).toMatchObject({ sond_caption: 'Mangue', sond_diffusion: 1, sond_group: 4 });
  endNewOpinion(open(), 'published');
  chooseNewOpinion().dispatch({ type: 'agora', agora: { ...agora, ago_id: 5 } }); // by itself
  comeBack();
  expect(target()).toMatchObject({ sond_caption: '', sond_diffusion: 1, sond_group: 4 });
  chooseNewOpinion().dispatch({ type: 'audience', option: 'Public' });
  comeBack(); // from a look at a profile
  expect(target()).toMatchObject({ sond_diffusion: 0 });
});
