import type { FormPart } from '@/core/api/form';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { changedIn, type Edit, removalsOf, shownIn, updateForm } from './editForm';
import { creationForm, shareForm } from './opinionForms';
import type { OpinionPayload } from './payloads';

const picture: MediaFile = { ...mediaFile('/http/a.jpg'), width: 4, height: 3 };
const video: MediaFile = {
  ...mediaFile('file:/b.mp4'),
  width: 16,
  height: 9,
  bytes: 99,
  seconds: 2.5,
  still: 'file:///b.jpg',
};
const stored = mediaFile('https://vokari.example/c.jpg');

const payload: OpinionPayload = {
  sond_caption: '<<<oui>>',
  sond_background: '#FFFFFF',
  sond_place_name: '',
  sond_media_download: 0,
  sond_diffusion: 1,
  sond_group: 7,
  sond_validity: 'ONE_DAY',
  sond_country: [3, 5],
  publishingMoment: null,
  sond_audio: null,
  sond_media: null,
  attachments: [],
  choices: [],
};

const sent = (fields: FormPart[]) =>
  fields
    .filter(([, value]) => value !== null && value !== undefined)
    .map(
      ([name, value]) => `${name}=${typeof value === 'object' ? `${value!.uri} ${value!.name} ${value!.type}` : value}`,
    );

const words = ['sond_caption=«<oui»', 'sond_background=#FFFFFF'];
const reach = ['sond_media_download=0', 'sond_diffusion=1', 'sond_group=7'];

it('sends no more than the words of a plain opinion', () => {
  const form = creationForm(payload, { isGold: false, os: 'Android' });
  expect(sent(form)).toEqual([...words, 'sond_device_os=Android', ...reach]);
});

it('sends everything in its order, numbered over what is there', () => {
  const full: OpinionPayload = {
    ...payload,
    sond_place_name: 'Abidjan',
    publishingMoment: new Date(2030, 0, 2, 3, 4).toISOString(),
    sond_audio: mediaFile('blob:http://localhost/1'),
    sond_media: video,
    attachments: [null, picture, null, null, mediaFile('file:///unmeasured.jpg'), null],
    choices: [
      { label: ' Oui ', media: null },
      { label: ' ', media: video },
      { label: 'Non', media: picture },
    ],
  };
  expect(sent(creationForm(full, { isGold: true, os: 'iOS' }))).toEqual([
    ...words,
    ...['sond_place_name=Abidjan', 'sond_device_os=iOS', 'sond_validity=ONE_DAY', 'countries[]=3', 'countries[]=5'],
    ...reach,
    ...['sond_activity=PLANNED_OPINION', 'sond_publishing_date=2030-01-02', 'sond_publishing_time=03:04'],
    ...['sond_filename=voice note', 'sond_audio=blob:http://localhost/1 audio audio/*'],
    ...['sond_type=video', 'sond_picture=file:///b.mp4 video video/*'],
    'sond_thumbnail=file:///b.jpg sond_thumbnail image/*',
    ...['sond_width=16', 'sond_height=9', 'sond_size=99', 'sond_duration=2.5', 'sond_extension=mp4'],
    ...['attachment_type_1=image', 'attachment_1=file:///http/a.jpg image image/*'],
    ...['attachment_width_1=4', 'attachment_height_1=3'],
    ...['attachment_type_2=image', 'attachment_2=file:///unmeasured.jpg image image/*'],
    ...['opt_libelle1=Oui', 'opt_libelle2=Non', 'opt_type2=image', 'opt_image2=file:///http/a.jpg image image/*'],
    ...['opt_width2=4', 'opt_height2=3'],
  ]);
});

it('sends of an edit only the new files, and neither countries nor choices', () => {
  const edit = {
    ...payload,
    sond_audio: stored,
    sond_media: stored,
    attachments: [stored, null, picture],
    choices: [{ label: 'Oui', media: null }],
  };
  const attachments = [{ attach_id: 1 }] as Attachment[];
  const edited = { sond_id: 12, attachments } as OpinionRecord;
  const all = { edited, payload: edit, changed: Object.keys(edit), shown: shownIn(edit) };
  expect(sent(updateForm(all, { isGold: true, os: 'iOS' }))).toEqual([
    ...['sond_id=12', ...words, 'sond_device_os=iOS', 'sond_validity=ONE_DAY', ...reach],
    ...['attachment_type_2=image', 'attachment_2=file:///http/a.jpg image image/*'],
    ...['attachment_width_2=4', 'attachment_height_2=3'],
  ]);
});

type Audience = [sond_diffusion: 0 | 1, sond_group: number];

it.each<[string, Record<'begun' | 'left' | 'standing' | 'leaves', Audience>]>([
  ['is made private elsewhere', { begun: [0, 0], left: [0, 0], standing: [1, 0], leaves: [1, 0] }],
  [
    'moves to an agora, and is made public elsewhere',
    { begun: [1, 0], left: [1, 9], standing: [0, 0], leaves: [1, 9] },
  ],
])('changes only the words and the audience that its user has changed where an opinion %s', (_, audiences) => {
  const withAudience = ([sond_diffusion, sond_group]: Audience) => ({ sond_diffusion, sond_group });
  const begun = { ...payload, ...withAudience(audiences.begun) };
  const left = { ...payload, ...withAudience(audiences.left), sond_caption: 'Mieux' };
  const edited = { sond_id: 12 } as OpinionRecord;
  const edit = { edited, payload: left, changed: changedIn(left, [begun]), shown: shownIn(left) };
  const opinion = { ...edited, ...withAudience(audiences.standing), sond_caption: 'Non', sond_background: '#D60707' };
  const form = updateForm(edit, { isGold: false, os: 'iOS' }, { opinion, mayIncludeEdit: false });
  expect(Object.fromEntries(form)).toMatchObject({
    ...withAudience(audiences.leaves),
    sond_caption: 'Mieux',
    sond_background: '#D60707',
  });
});

describe('the files of an edit', () => {
  const row = (attach_id: number) => ({ attach_id }) as Attachment;
  const [a, b, c, x] = [stored, stored, stored, picture];
  const withSlots = (...attachments: (MediaFile | null)[]) => ({ ...payload, attachments });

  /** The places that new files take, and what is deleted, while the opinion has these attachments. */
  function plan(now: number[], before: (MediaFile | null)[], after: (MediaFile | null)[], earlier = before) {
    const edit: Edit = {
      edited: { sond_id: 12, attachments: [1, 2, 3].map(row) } as OpinionRecord,
      payload: withSlots(...after),
      changed: [],
      shown: shownIn(withSlots(...before), withSlots(...earlier)),
    };
    const standing = { opinion: { ...edit.edited, attachments: now.map(row) }, mayIncludeEdit: false };
    const places = updateForm(edit, { isGold: false, os: 'iOS' }, standing).flatMap(([name]) =>
      name.startsWith('attachment_type_') ? Number(name.at(-1)) : [],
    );
    return [places, removalsOf(edit, standing).map((removal) => 'attach_id' in removal && removal.attach_id)];
  }

  it.each<[string, unknown, number[], number[]]>([
    ['replaced, and one added', plan([1, 2, 3], [a, b, c, null], [a, x, c, x]), [2, 4], []],
    ['added behind one that goes later', plan([1, 2, 3], [a, b, c, null], [null, b, c, x]), [4], [1]],
    ['replaced after another phone has deleted the first', plan([2, 3], [a, b, c], [a, x, c]), [1], []],
    ['added after another phone has added one', plan([1, 2, 3, 9], [a, b, c, null], [a, b, c, x]), [5], []],
    ['replaced after it has gone', plan([1, 3], [a, b, c], [a, x, c]), [3], []],
    [
      'taken away by an edit before, which may not arrive',
      plan([1, 2, 3], [a, null, c], [a, null, c], [a, b, c]),
      [],
      [2],
    ],
    ['added by an edit before, and replaced', plan([1, 2, 3, 9], [a, b, c, x], [a, b, c, x]), [4], []],
    ['added by an edit before, and taken away', plan([1, 2, 3, 9], [a, b, c, x], [a, b, c, null]), [], [9]],
    ['the same, but it has not arrived', plan([1, 2, 3], [a, b, c, x], [a, b, c, null]), [], []],
  ])('%s', (_, planned, places, removals) => expect(planned).toEqual([places, removals]));
});

it('sends a re-share with its caption untouched', () => {
  const attachments = [video, mediaFile('file:///d.mp3')];
  const opinion = { sond_id: 12 } as OpinionRecord;
  expect(sent(shareForm({ opinion, sond_group: 0, sond_caption: '<<a>>', sond_diffusion: 0, attachments }))).toEqual([
    ...['sond_id=12', 'sond_group=0', 'sond_caption=<<a>>', 'sond_diffusion=0'],
    ...['attachment_1=file:///b.mp4 attachment_1 video/*', 'attachment_name_1=b.mp4', 'attachment_type_1=video'],
    ...['attachment_width_1=16', 'attachment_height_1=9', 'attachment_thumbnail_1=file:///b.jpg'],
    'attachment_duration_1=2.5',
    ...['attachment_2=file:///d.mp3 attachment_2 audio/*', 'attachment_name_2=d.mp3', 'attachment_type_2=audio'],
  ]);
});
