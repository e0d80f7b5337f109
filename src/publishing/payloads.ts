import type { OpinionDuration, OpinionRecord } from '@/core/records/opinions';
import type { MediaFile } from '@/platform/mediaFile';

// What is handed over, as it stands on the screen: leaving out and numbering is the forms' work. It is stored as JSON.
// A file that the back end has already is one whose `uri` is its web address.

export type PollChoiceInput = {
  /** A choice without words is not sent. */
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
  /** ip_country_id of those who may vote; none = all. Not edited. */
  sond_country: number[];
  /** When a scheduled opinion goes out, as JSON tells it; null for every other. */
  publishingMoment: string | null;
  /** Its title is "voice note" unless it has one. */
  sond_audio: (MediaFile & { title?: string }) | null;
  sond_media: MediaFile | null;
  /**
   * The slots in their order, empty ones too. In an edit each stands for the attachment that was in its place as the edit
   * began: emptied, that one is removed; with a new file, replaced.
   */
  attachments: (MediaFile | null)[];
  /** None while the poll is switched off. Not edited. */
  choices: PollChoiceInput[];
};

/** A new opinion that carries another. */
export type SharePayload = {
  opinion: OpinionRecord;
  sond_group: number;
  sond_caption: string;
  sond_diffusion: 0 | 1;
  attachments: MediaFile[];
};

export type StoryPayload = {
  /** The whole of a text story, else the caption; maybe empty. */
  text: string;
  background: string;
  /** For buddies alone. */
  isPrivate: boolean;
  attachment: MediaFile | null;
};
