import dayjs from 'dayjs';
import { filePart, type FormPart, stillPart } from '@/core/api/form';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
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

/** `numbers`: of the attachments, by slot. */
function opinionFields(
  payload: OpinionPayload,
  { isGold, os }: Sender,
  countries: number[],
  numbers: number[],
): FormPart[] {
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
    ...payload.attachments.flatMap((file, slot) =>
      mediaFields(file, `attachment_${numbers[slot]}`, (fact) => `attachment_${fact}_${numbers[slot]}`),
    ),
  ];
}

export const creationForm = (payload: OpinionPayload, sender: Sender): FormPart[] => [
  ...opinionFields(
    payload,
    sender,
    payload.sond_country,
    payload.attachments.map((_, slot) => payload.attachments.slice(0, slot + 1).filter(isThere).length),
  ),
  ...choicesOf(payload).flatMap(({ label, media }, index): FormPart[] => [
    [`opt_libelle${index + 1}`, label.trim()],
    ...mediaFields(media, `opt_image${index + 1}`, (fact) => `opt_${fact}${index + 1}`),
  ]),
];

/** By their addresses. */
type Shown = { media?: string; audio?: string; attachments: (string | undefined)[] };

export type Edit = {
  edited: OpinionRecord;
  /** The files that the composer began with, or that an edit before this one has taken away. Nothing else is deleted. */
  shown: Shown;
  payload: OpinionPayload;
};

const addressesIn = ({ sond_media, sond_audio, attachments }: OpinionPayload): Shown => ({
  media: sond_media?.uri,
  audio: sond_audio?.uri,
  attachments: attachments.map((file) => file?.uri),
});

/** All of them together. */
export function shownIn(...all: (OpinionPayload | Shown)[]): Shown {
  const addresses = all.map((one) => ('sond_caption' in one ? addressesIn(one) : one));
  return {
    media: addresses.find(({ media }) => media)?.media,
    audio: addresses.find(({ audio }) => audio)?.audio,
    attachments: addresses[0]!.attachments.map(
      (_, slot) => addresses.find(({ attachments }) => attachments[slot])?.attachments[slot],
    ),
  };
}

const isNew = (uri?: string) => !!uri && !isRemote(uri);

const adds =
  (slot: number) =>
  ({ attachments }: OpinionPayload) =>
    isNew(attachments[slot]?.uri);

/** How the opinion stands as the edit leaves. */
export type Now = {
  attachments: Attachment[];
  /** What may have added to them since the edit began: an earlier try, and the edit before it. */
  added: OpinionPayload[];
};

/** Whether it matters where the attachments stand. */
export const movesFiles = (...payloads: OpinionPayload[]) =>
  payloads.some(({ attachments }) => attachments.some((file) => isNew(file?.uri)));

/**
 * The attachment that each slot stands for. By their ids: some may have gone since the edit began. What was added
 * meanwhile had none yet, and is told by its order.
 */
function attachmentsOf({ edited, payload }: Edit, now: Now) {
  const ids = (edited.attachments ?? []).map(({ attach_id }) => attach_id);
  const added = now.attachments.filter(({ attach_id }) => !ids.includes(attach_id));
  const left = payload.attachments.map((_, slot) => now.attachments.find(({ attach_id }) => attach_id === ids[slot]));
  const slots = [now.added, ...now.added.map((one) => [one])]
    .map((some) => left.flatMap((one, slot) => (!one && some.some(adds(slot)) ? slot : [])))
    .find(({ length }) => length === added.length);
  return left.map((one, slot) => one ?? added[slots?.indexOf(slot) ?? -1]);
}

const asItBegan = ({ edited }: Edit): Now => ({ attachments: edited.attachments ?? [], added: [] });

/** A file takes the place of the attachment with its number. One above them all is added. */
export function updateForm(edit: Edit, sender: Sender, now = asItBegan(edit)): FormPart[] {
  const { edited, payload } = edit;
  let last = now.attachments.length;
  const held = attachmentsOf(edit, now);
  const numbers = payload.attachments.map((file, slot) => {
    const replaced = held[slot];
    if (replaced) return now.attachments.indexOf(replaced) + 1;
    return isNew(file?.uri) ? ++last : 0;
  });
  return [['sond_id', edited.sond_id], ...opinionFields(payload, sender, [], numbers)];
}

export type Removal = { media_type: 'image' | 'video' | 'audio' } | { attach_id: number };

/** What the user has taken away without putting anything in its place. */
export function removalsOf(edit: Edit, now = asItBegan(edit)): Removal[] {
  const { edited, shown, payload } = edit;
  const removals: Removal[] = [];
  if (shown.media && !payload.sond_media) removals.push({ media_type: edited.sond_type || 'image' });
  if (shown.audio && !payload.sond_audio) removals.push({ media_type: 'audio' });
  attachmentsOf(edit, now).forEach((attachment, slot) => {
    if (attachment && shown.attachments[slot] && !payload.attachments[slot])
      removals.push({ attach_id: attachment.attach_id });
  });
  return removals;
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
