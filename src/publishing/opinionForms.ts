import dayjs from 'dayjs';
import { filePart, type FormPart, stillPart } from '@/core/api/form';
import type { OpinionRecord } from '@/core/records/opinions';
import { isRemote } from '@/platform/isRemote';
import type { MediaFile } from '@/platform/mediaFile';
import type { OpinionPayload, SharePayload } from './payloads';

export type Sender = { isGold: boolean; os: 'iOS' | 'Android' };

const when = (condition: unknown, ...fields: FormPart[]) => (condition ? fields : []);
const isThere = (file: MediaFile | null) => file !== null;
const choicesOf = ({ choices }: OpinionPayload) => choices.filter(({ label }) => label.trim() !== '');

export const captionAsSent = (caption: string) => caption.replaceAll('<<', '«').replaceAll('>>', '»');

/** What the back end has already is not sent again. */
function mediaFields(file: MediaFile | null, field: string, named: (fact: string) => string): FormPart[] {
  if (!file || isRemote(file.uri)) return [];
  const isVideo = file.kind === 'video';
  return [
    [named('type'), file.kind],
    [field, filePart(file)],
    ...when(isVideo, [named('thumbnail'), stillPart(file, named('thumbnail'))]),
    [named('width'), file.width],
    [named('height'), file.height],
    ...when(
      isVideo,
      [named('size'), file.bytes],
      [named('duration'), file.seconds],
      [named('extension'), file.extension],
    ),
  ];
}

function opinionFields(payload: OpinionPayload, { isGold, os }: Sender, countries: number[]): FormPart[] {
  const { publishingMoment, sond_audio } = payload;
  const moment = dayjs(publishingMoment);
  return [
    ['sond_caption', captionAsSent(payload.sond_caption)],
    ['sond_background', payload.sond_background],
    ['sond_place_name', payload.sond_place_name || null],
    ['sond_device_os', os],
    ...when(isGold, ['sond_validity', payload.sond_validity], ...countries.map((id): FormPart => ['countries[]', id])),
    ['sond_media_download', payload.sond_media_download],
    ['sond_diffusion', payload.sond_diffusion],
    ['sond_group', payload.sond_group],
    ...when(
      moment.isValid(),
      ['sond_activity', 'PLANNED_OPINION'],
      ['sond_publishing_date', moment.format('YYYY-MM-DD')],
      ['sond_publishing_time', moment.format('HH:mm')],
    ),
    ...when(
      sond_audio && !isRemote(sond_audio.uri),
      ['sond_filename', sond_audio?.title || 'voice note'],
      ['sond_audio', sond_audio && filePart({ kind: 'audio', uri: sond_audio.uri })],
    ),
    ...mediaFields(payload.sond_media, 'sond_picture', (fact) => `sond_${fact}`),
    // The numbers count the stored ones too.
    ...payload.attachments
      .filter(isThere)
      .flatMap((file, index) =>
        mediaFields(file, `attachment_${index + 1}`, (fact) => `attachment_${fact}_${index + 1}`),
      ),
  ];
}

export const creationForm = (payload: OpinionPayload, sender: Sender): FormPart[] => [
  ...opinionFields(payload, sender, payload.sond_country),
  ...choicesOf(payload).flatMap(({ label, media }, index): FormPart[] => [
    [`opt_libelle${index + 1}`, label.trim()],
    ...mediaFields(media, `opt_image${index + 1}`, (fact) => `opt_${fact}${index + 1}`),
  ]),
];

export const updateForm = (sond_id: number, payload: OpinionPayload, sender: Sender): FormPart[] => [
  ['sond_id', sond_id],
  ...opinionFields(payload, sender, []),
];

export type Removal = { media_type: 'image' | 'video' | 'audio' } | { attach_id: number };

/** What the opinion had, and the edit has taken away without putting anything in its place. */
export function removalsOf(edited: OpinionRecord, payload: OpinionPayload): Removal[] {
  const removals: Removal[] = [];
  if (edited.sond_picture && !payload.sond_media) removals.push({ media_type: edited.sond_type ?? 'image' });
  if (edited.sond_audio && !payload.sond_audio) removals.push({ media_type: 'audio' });
  const emptied = (edited.attachments ?? []).filter((_, slot) => payload.attachments[slot] === null);
  return [...removals, ...emptied.map(({ attach_id }) => ({ attach_id }))];
}

export const shareForm = (share: SharePayload): FormPart[] => [
  ['sond_id', share.opinion.sond_id],
  ['sond_group', share.sond_group],
  ['sond_caption', share.sond_caption],
  ['sond_diffusion', share.sond_diffusion],
  ...share.attachments.flatMap((file, index) => attachmentFields(file, index + 1)),
];

/** Of a re-share and of a story. Unlike an opinion's: with its name, and of a video's still only the address. */
export const attachmentFields = (file: MediaFile, place: number): FormPart[] => [
  [`attachment_${place}`, filePart(file, `attachment_${place}`)],
  [`attachment_name_${place}`, file.name],
  [`attachment_type_${place}`, file.kind],
  [`attachment_width_${place}`, file.width || null],
  [`attachment_height_${place}`, file.height || null],
  ...when(
    file.kind === 'video',
    [`attachment_thumbnail_${place}`, file.still],
    [`attachment_duration_${place}`, file.seconds],
  ),
];
