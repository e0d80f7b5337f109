import type { OpinionDuration, OpinionRecord } from '@/core/records/opinions';
import type { MediaFile } from '@/platform/mediaFile';

// The content that a composer passes on for publishing, as the user sees it. `opinionForms.ts` converts it to form
// fields. The content is also stored, as JSON. The `uri` of a file that is already on the server is its web address.

export type PollChoiceInput = {
  /** A choice without text is not sent. */
  label: string;
  media: MediaFile | null;
};

/** A new or edited opinion. */
export type OpinionPayload = {
  /** As typed, with its markup. */
  sond_caption: string;
  sond_background: string;
  sond_place_name: string | null;
  sond_media_download: 0 | 1;
  /** 0 public, 1 buddies or agora */
  sond_diffusion: 0 | 1;
  /** ago_id, 0 = none */
  sond_group: number;
  /** Sent for gold users only, as are the countries. */
  sond_validity: OpinionDuration['duree_tag'];
  /** The ip_country_id of each country that may vote; empty = all. Ignored in an edit. */
  sond_country: number[];
  /** The publishing time of a scheduled opinion in ISO format, or null. */
  publishingMoment: string | null;
  /** The title is "voice note" by default. */
  sond_audio: (MediaFile & { title?: string }) | null;
  sond_media: MediaFile | null;
  /**
   * All slots in order, also empty ones. In an edit, each slot stands for the attachment that it held when the edit
   * began: an emptied slot removes it, a new file replaces it.
   */
  attachments: (MediaFile | null)[];
  /** Empty while the poll is off. Ignored in an edit. */
  choices: PollChoiceInput[];
};

/** A re-share: a new opinion that contains another one. */
export type SharePayload = {
  opinion: OpinionRecord;
  sond_group: number;
  sond_caption: string;
  sond_diffusion: 0 | 1;
  attachments: MediaFile[];
};

export type StoryPayload = {
  /** The text of a text story, or the caption of another one. May be empty. */
  text: string;
  background: string;
  /** Visible to buddies only. */
  isPrivate: boolean;
  attachment: MediaFile | null;
};
