import type { CommentRecord, OpinionRecord, Reaction, Vote } from '@/core/records/opinions';
import type { StoredMedia } from '../core/Media';

export type StoredOpinion = Pick<
  OpinionRecord,
  | 'sond_id'
  | 'sond_user'
  | 'sond_created_at'
  | 'sond_publishing'
  | 'sond_edited_at'
  | 'sond_finished_at'
  | 'sond_device_os'
  | 'sond_place_name'
  | 'sond_caption'
  | 'sond_background'
  | 'sond_activity'
  | 'sond_media_download'
  | 'sond_diffusion'
  | 'sond_group'
  | 'sond_pinned'
  | 'sond_views'
> & {
  /** The main picture or video. */
  media: StoredMedia | null;
  /** The audio clip; its `filename` is the title. */
  audio: StoredMedia | null;
  /** The `ip_country_id`s that may vote. Empty = all. */
  countries: number[];
  /** For a re-share, the `sond_id` of the original, even if it was deleted. */
  shared_opinion: number | null;
  /** May be shown at the top of "Pour toi". Unlike a sponsored opinion, it has no order in `sponsorings`. */
  boosted: boolean;
};

/** An attachment of an opinion or a chat message. */
export interface StoredAttachment {
  attach_id: number;
  attach_model: 'opinion' | 'message';
  attach_model_id: number;
  attach_index: number | null;
  attach_created_at: string;
  attach_updated_at: string;
  media: StoredMedia;
}

export interface StoredOption {
  opt_id: number;
  opt_opinion: number;
  /** The `com_id` if the poll belongs to a comment. */
  opt_comment: number | null;
  opt_libelle: string;
  media: StoredMedia | null;
}

export type StoredVote = Vote;
export type StoredReaction = Reaction;

export type StoredComment = Pick<
  CommentRecord,
  'com_id' | 'com_user' | 'com_type' | 'com_text' | 'com_parent' | 'com_date_created' | 'com_date_updated'
> & {
  com_sond: number;
  /** The `com_id` of the comment or reply that this reply answers. */
  sub_com_id: number | null;
  media: StoredMedia | null;
  /** Written by an old version of the app: `com_sond` is a text, and the type of the file is missing. */
  old: boolean;
};

/** An opinion sent to a buddy. Re-shares are stored as opinions with `shared_opinion`. */
export interface StoredShare {
  share_id: number;
  share_opinion: number;
  share_user: number;
  share_receiver: number;
  share_date: string;
}

/** A single view of an opinion, for the statistics. `sond_views` is the total. */
export interface StoredView {
  view_id: number;
  view_opinion: number;
  view_user: number;
  view_date: string;
  sponsored: boolean;
}

export interface StoredSponsoring {
  sponsor_id: number;
  sponsor_opinion_id: number;
  sponsor_targeted_views: number;
  sponsor_targeted_genders: string[];
  /** `ip_country_name`s. */
  sponsor_targeted_countries: string[];
  /** The targeted badges by family. `[]` = all. */
  sponsor_targeted_badges: Partial<Record<'goal' | 'business' | 'hobby' | 'food' | 'color', string[]>>;
  sponsor_targeted_age_from: number;
  sponsor_targeted_age_to: number;
  sponsor_date: string;
  /** The number of views so far. */
  brought_views: number;
}
