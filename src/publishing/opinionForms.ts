import dayjs from 'dayjs';
import { filePart, type FormPart, thumbnailPart } from '@/core/api/form';
import { isRemote } from '@/platform/isRemote';
import type { MediaFile } from '@/platform/mediaFile';
import type { OpinionPayload, SharePayload } from './payloads';

export type Sender = { isGold: boolean; os: 'iOS' | 'Android' };

const fieldsIf = (condition: unknown, ...fields: FormPart[]) => (condition ? fields : []);
const isThere = (file: MediaFile | null) => file !== null;
const choicesOf = ({ choices }: OpinionPayload) => choices.filter(({ label }) => label.trim() !== '');

export const captionAsSent = (caption: string) => caption.replaceAll('<<', '«').replaceAll('>>', '»');

/**
 * Files that are already on the server are not sent again. `nameOf('width')` returns the field's name, such as
 * `sond_width`.
 */
function mediaFields(file: MediaFile | null, field: string, nameOf: (property: string) => string): FormPart[] {
  if (!file || isRemote(file.uri)) return [];
  const isVideo = file.kind === 'video';
  return [
    [nameOf('type'), file.kind],
    [field, filePart(file)],
    ...fieldsIf(isVideo, [nameOf('thumbnail'), thumbnailPart(file, nameOf('thumbnail'))]),
    [nameOf('width'), file.width],
    [nameOf('height'), file.height],
    ...fieldsIf(
      isVideo,
      [nameOf('size'), file.bytes],
      [nameOf('duration'), file.seconds],
      [nameOf('extension'), file.extension],
    ),
  ];
}

/** `numbers`: the attachment number of each slot. */
export function opinionFields(payload: OpinionPayload, { isGold, os }: Sender, numbers: number[]): FormPart[] {
  const { publishingMoment, sond_audio } = payload;
  const moment = dayjs(publishingMoment);
  return [
    ['sond_caption', captionAsSent(payload.sond_caption)],
    ['sond_background', payload.sond_background],
    ['sond_place_name', payload.sond_place_name || null],
    ['sond_device_os', os],
    ...fieldsIf(
      isGold,
      ['sond_validity', payload.sond_validity],
      ...payload.sond_country.map((id): FormPart => ['countries[]', id]),
    ),
    ['sond_media_download', payload.sond_media_download],
    ['sond_diffusion', payload.sond_diffusion],
    ['sond_group', payload.sond_group],
    ...fieldsIf(
      moment.isValid(),
      ['sond_activity', 'PLANNED_OPINION'],
      ['sond_publishing_date', moment.format('YYYY-MM-DD')],
      ['sond_publishing_time', moment.format('HH:mm')],
    ),
    ...fieldsIf(
      sond_audio && !isRemote(sond_audio.uri),
      ['sond_filename', sond_audio?.title || 'voice note'],
      ['sond_audio', sond_audio && filePart({ kind: 'audio', uri: sond_audio.uri })],
    ),
    ...mediaFields(payload.sond_media, 'sond_picture', (property) => `sond_${property}`),
    ...payload.attachments.flatMap((file, slot) =>
      mediaFields(file, `attachment_${numbers[slot]}`, (property) => `attachment_${property}_${numbers[slot]}`),
    ),
  ];
}

/** For each slot, the number of its attachment. Empty slots are not counted. */
const numbersWithoutGaps = (slots: OpinionPayload['attachments']) =>
  slots.map((_, slot) => slots.slice(0, slot + 1).filter(isThere).length);

export const creationForm = (payload: OpinionPayload, sender: Sender): FormPart[] => [
  ...opinionFields(payload, sender, numbersWithoutGaps(payload.attachments)),
  ...choicesOf(payload).flatMap(({ label, media }, index): FormPart[] => [
    [`opt_libelle${index + 1}`, label.trim()],
    ...mediaFields(media, `opt_image${index + 1}`, (property) => `opt_${property}${index + 1}`),
  ]),
];

export const shareForm = (share: SharePayload): FormPart[] => [
  ['sond_id', share.opinion.sond_id],
  ['sond_group', share.sond_group],
  ['sond_caption', share.sond_caption],
  ['sond_diffusion', share.sond_diffusion],
  ...share.attachments.flatMap((file, index) => attachmentFields(file, index + 1)),
];

/**
 * For re-shares and stories. Unlike an opinion, they send the file's name, and only the URL of a video's preview image.
 */
export const attachmentFields = (file: MediaFile, index: number): FormPart[] => [
  [`attachment_${index}`, filePart(file, `attachment_${index}`)],
  [`attachment_name_${index}`, file.name],
  [`attachment_type_${index}`, file.kind],
  [`attachment_width_${index}`, file.width || null],
  [`attachment_height_${index}`, file.height || null],
  ...fieldsIf(
    file.kind === 'video',
    [`attachment_thumbnail_${index}`, file.thumbnail],
    [`attachment_duration_${index}`, file.seconds],
  ),
];
