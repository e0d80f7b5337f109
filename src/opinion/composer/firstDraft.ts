import { instantOf } from '@/core/format/dates';
import type { Attachment, OpinionRecord } from '@/core/records/opinions';
import { storage } from '@/core/storage/storage';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import type { Edit } from '@/publishing/editForm';
import { unseenEdits } from '@/publishing/unseenEdits';
import { attachmentSlots, type OpinionDraft, emptyDraft, opinionSlots, reduceDraft } from './draft';

const storedFile = (uri: string, kind: MediaFile['kind'], still?: string | null): MediaFile => ({
  ...mediaFile(uri),
  kind,
  still: still ?? undefined,
});

const attachedFile = ({ attach_url, attach_type, attach_thumbnail }: Attachment) =>
  storedFile(attach_url, attach_type, attach_thumbnail);

function mediaOf({ sond_picture, sond_type, sond_thumbnail, attachments }: OpinionRecord): OpinionDraft['media'] {
  const media: OpinionDraft['media'] = {};
  if (sond_picture) media.sond_picture = storedFile(sond_picture, sond_type || 'image', sond_thumbnail);
  attachmentSlots.forEach((slot, place) => {
    const attachment = attachments?.[place];
    if (attachment) media[slot] = attachedFile(attachment);
  });
  return media;
}

function audienceOf({ sond_group, sond_diffusion, agora }: OpinionRecord): Partial<OpinionDraft> {
  const ago_id = Number(sond_group);
  if (ago_id) return { audienceChoice: 'Agora', selectedAgora: { ago_title: '', ago_private: 1, ...agora, ago_id } };
  return { audienceChoice: Number(sond_diffusion) === 1 ? 'Private' : 'Public' };
}

/** Its poll, validity and countries can't be changed. */
export function draftOfRecord(opinion: OpinionRecord): OpinionDraft {
  const { sond_place_name: place, sond_audio } = opinion;
  const plannedAt = opinion.sond_activity === 'PLANNED_OPINION' && instantOf(opinion.sond_publishing);
  const draft: OpinionDraft = {
    ...emptyDraft,
    ...audienceOf(opinion),
    sondBackground: opinion.sond_background || emptyDraft.sondBackground,
    sondPlaceName: place && place !== 'null' && place !== 'undefined' ? place : '',
    media: mediaOf(opinion),
    mediaDownloadAllowed: Number(opinion.sond_media_download ?? 1) === 1,
    publishingMoment: plannedAt ? new Date(plannedAt) : null,
    recordedAudio: sond_audio ? storedFile(sond_audio, 'audio') : null,
    recordedAudioApproved: !!sond_audio,
    audioTitle: (sond_audio && opinion.sond_filename) || '',
  };
  return reduceDraft(draft, { type: 'caption', text: opinion.sond_caption ?? '' });
}

function draftOfEdit({ edited, payload }: Edit): OpinionDraft {
  const { sond_group, sond_diffusion, sond_audio, publishingMoment } = payload;
  const agora = [edited.agora, ...(storage.agoras.get() ?? [])].find((one) => one?.ago_id === sond_group) ?? null;
  return {
    ...draftOfRecord(edited),
    ...audienceOf({ ...edited, sond_group, sond_diffusion, agora }),
    sond_caption: payload.sond_caption,
    sondBackground: payload.sond_background,
    sondPlaceName: payload.sond_place_name ?? '',
    media: Object.fromEntries(
      [payload.sond_media, ...payload.attachments].map((file, place) => [opinionSlots[place], file ?? undefined]),
    ),
    mediaDownloadAllowed: payload.sond_media_download === 1,
    publishingMoment: publishingMoment ? new Date(publishingMoment) : null,
    recordedAudio: sond_audio,
    recordedAudioApproved: !!sond_audio,
    audioTitle: sond_audio?.title ?? '',
  };
}

/** An opinion as its edit begins: with what an earlier edit holds that is still leaving. */
export function draftOfOpinion(opinion: OpinionRecord): OpinionDraft {
  const earlier = unseenEdits(opinion.sond_id).at(-1);
  return earlier ? draftOfEdit(earlier.what) : draftOfRecord(opinion);
}
