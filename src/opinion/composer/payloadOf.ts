import type { OpinionPayload } from '@/publishing/payloads';
import { attachmentSlots, choiceSlots, type OpinionDraft } from './draft';

/** Converts the draft to the form that the publishing functions take. */
export function payloadOf(draft: OpinionDraft): OpinionPayload {
  const { audienceChoice, media, choices } = draft;
  const audio = draft.pickedAudio ?? draft.recordedAudio;
  return {
    sond_caption: draft.sond_caption,
    sond_background: draft.sondBackground,
    sond_place_name: draft.sondPlaceName,
    sond_media_download: draft.mediaDownloadAllowed ? 1 : 0,
    sond_diffusion: audienceChoice === 'Public' ? 0 : 1, // 1: for buddies, or for an agora
    sond_group: audienceChoice === 'Agora' ? (draft.selectedAgora?.ago_id ?? 0) : 0,
    sond_validity: draft.sondValidity,
    sond_country: draft.sondCountry.map(({ ip_country_id }) => ip_country_id),
    publishingMoment: draft.publishingMoment,
    sond_audio: audio && { ...audio, title: draft.audioTitle },
    sond_media: media.sond_picture ?? null,
    attachments: attachmentSlots.map((slot) => media[slot] ?? null),
    choices: draft.pollEnabled
      ? choiceSlots.map((slot) => ({ label: choices[slot]?.trim() ?? '', media: media[slot] ?? null }))
      : [],
  };
}
