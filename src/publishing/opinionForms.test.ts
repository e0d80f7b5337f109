import type { FormPart } from '@/core/api/form';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { changedFieldNames, mergeShownFiles, type OpinionEdit, removalsOf, updateForm } from './editForm';
import { creationForm, shareForm } from './opinionForms';
import type { OpinionPayload } from './payloads';

const picture: MediaFile = { ...mediaFile('/http/a.jpg'), width: 4, height: 3 };
const video: MediaFile = {
  ...mediaFile('file:/b.mp4'),
  width: 16,
  height: 9,
  bytes: 99,
  seconds: 2.5,
  thumbnail: 'file:///b.jpg',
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

const textFields = ['sond_caption=«<oui»', 'sond_background=#FFFFFF'];
const audienceFields = ['sond_media_download=0', 'sond_diffusion=1', 'sond_group=7'];

it('sends only the text fields of an opinion without files', () => {
  const form = creationForm(payload, { isGold: false, os: 'Android' });
  expect(sent(form)).toEqual([...textFields, 'sond_device_os=Android', ...audienceFields]);
});

it('sends all fields in order, and numbers attachments and choices without gaps', () => {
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
    ...textFields,
    ...['sond_place_name=Abidjan', 'sond_device_os=iOS', 'sond_validity=ONE_DAY', 'countries[]=3', 'countries[]=5'],
    ...audienceFields,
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

it('an edit sends only new files, and neither countries nor choices', () => {
  const edit = {
    ...payload,
    sond_audio: stored,
    sond_media: stored,
    attachments: [stored, null, picture],
    choices: [{ label: 'Oui', media: null }],
  };
  const attachments = [{ attach_id: 1 }] as Attachment[];
  const edited = { sond_id: 12, attachments } as OpinionRecord;
  const all = { edited, payload: edit, changed: Object.keys(edit), shown: mergeShownFiles(edit) };
  expect(sent(updateForm(all, { isGold: true, os: 'iOS' }))).toEqual([
    ...['sond_id=12', ...textFields, 'sond_device_os=iOS', 'sond_validity=ONE_DAY', ...audienceFields],
    ...['attachment_type_2=image', 'attachment_2=file:///http/a.jpg image image/*'],
    ...['attachment_width_2=4', 'attachment_height_2=3'],
  ]);
});

type Audience = [sond_diffusion: 0 | 1, sond_group: number];

it.each<[string, Record<'before' | 'edited' | 'onServer' | 'sent', Audience>]>([
  ['was made private on another phone', { before: [0, 0], edited: [0, 0], onServer: [1, 0], sent: [1, 0] }],
  [
    'moves to an agora, and was made public on another phone',
    { before: [1, 0], edited: [1, 9], onServer: [0, 0], sent: [1, 9] },
  ],
])('an edit sends only the user’s changes if the opinion %s', (_, audiences) => {
  const withAudience = ([sond_diffusion, sond_group]: Audience) => ({ sond_diffusion, sond_group });
  const before = { ...payload, ...withAudience(audiences.before) };
  const after = { ...payload, ...withAudience(audiences.edited), sond_caption: 'Mieux' };
  const edited = { sond_id: 12 } as OpinionRecord;
  const edit = { edited, payload: after, changed: changedFieldNames(after, [before]), shown: mergeShownFiles(after) };
  const opinion = { ...edited, ...withAudience(audiences.onServer), sond_caption: 'Non', sond_background: '#D60707' };
  const form = updateForm(edit, { isGold: false, os: 'iOS' }, { opinion, mayIncludeEdit: false });
  expect(Object.fromEntries(form)).toMatchObject({
    ...withAudience(audiences.sent),
    sond_caption: 'Mieux',
    sond_background: '#D60707',
  });
});

describe('the files of an edit', () => {
  const row = (attach_id: number) => ({ attach_id }) as Attachment;
  const [a, b, c, x] = [stored, stored, stored, picture]; // `x` is a new file
  const withSlots = (...attachments: (MediaFile | null)[]) => ({ ...payload, attachments });

  /** The numbers of the new files, and the deleted ids. `now`: the ids of the attachments on the server. */
  function plan(now: number[], before: (MediaFile | null)[], after: (MediaFile | null)[], earlier = before) {
    const edit: OpinionEdit = {
      edited: { sond_id: 12, attachments: [1, 2, 3].map(row) } as OpinionRecord,
      payload: withSlots(...after),
      changed: [],
      shown: mergeShownFiles(withSlots(...before), withSlots(...earlier)),
    };
    const onServer = { opinion: { ...edit.edited, attachments: now.map(row) }, mayIncludeEdit: false };
    const added = updateForm(edit, { isGold: false, os: 'iOS' }, onServer).flatMap(([name]) =>
      name.startsWith('attachment_type_') ? Number(name.at(-1)) : [],
    );
    const removed = removalsOf(edit, onServer).map((removal) => 'attach_id' in removal && removal.attach_id);
    return { added, removed };
  }

  it.each<[string, unknown, number[], number[]]>([
    ['one is replaced, and one added', plan([1, 2, 3], [a, b, c, null], [a, x, c, x]), [2, 4], []],
    ['one is added, and an earlier one removed', plan([1, 2, 3], [a, b, c, null], [null, b, c, x]), [4], [1]],
    ['one is replaced after another phone has deleted the first', plan([2, 3], [a, b, c], [a, x, c]), [1], []],
    ['one is added after another phone has added one', plan([1, 2, 3, 9], [a, b, c, null], [a, b, c, x]), [5], []],
    ['one is replaced after another phone has deleted it', plan([1, 3], [a, b, c], [a, x, c]), [3], []],
    [
      'one was removed by an earlier edit that may not arrive',
      plan([1, 2, 3], [a, null, c], [a, null, c], [a, b, c]),
      [],
      [2],
    ],
    ['one from an earlier edit is replaced', plan([1, 2, 3, 9], [a, b, c, x], [a, b, c, x]), [4], []],
    ['one from an earlier edit is removed', plan([1, 2, 3, 9], [a, b, c, x], [a, b, c, null]), [], [9]],
    [
      'one from an earlier edit that has not arrived is removed',
      plan([1, 2, 3], [a, b, c, x], [a, b, c, null]),
      [],
      [],
    ],
  ])('%s', (_, planned, added, removed) => expect(planned).toEqual({ added, removed }));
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
