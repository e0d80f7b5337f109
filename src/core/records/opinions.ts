import type { Answer, Flag, PageEnvelope, PageResult } from './page';
import type { UserRow } from './profile';

export type Attachment = {
  attach_id: number;
  /** sond_id or chat_messages_id */
  attach_model_id: number;
  attach_model_type: string;
  attach_index: number | null;
  attach_url: string;
  attach_type: 'image' | 'video' | 'audio' | 'document';
  attach_mime_type: string | null;
  /** Of a document in a chat its file name. */
  attach_extension: string | null;
  /** On opinions only. */
  attach_filename: string | null;
  attach_size: number | null;
  attach_width: number | null;
  attach_height: number | null;
  attach_thumbnail: string | null;
  attach_duration: number | null;
  attach_created_at: string;
  attach_updated_at: string;
};

export type PollOption = {
  opt_id: number;
  opt_libelle: string;
  opt_type: 'image' | 'video' | null;
  opt_image: string | null;
  opt_thumbnail: string | null;
  opt_width: number | null;
  opt_height: number | null;
  opt_size: number | null;
  /** Seconds. */
  opt_duration: number | null;
  opt_extension: string | null;
  opt_mime_type: string | null;
  votes_count: number;
};

export type Vote = {
  vote_id: number;
  vote_opinion: number;
  vote_option: number;
  vote_user: number;
  /** ip_country_id */
  vote_country: number;
  vote_comment: number | null;
  vote_created: string;
  vote_updated: string;
};

export type ReactionType = 'LIKE' | 'LOVE' | 'HAHA' | 'WOW' | 'SAD' | 'ANGRY';

export type Reaction = {
  sout_id: number;
  sout_user: number;
  sout_opinion: number;
  /** 0 = the opinion itself */
  sout_comment: number;
  sout_story: null;
  sout_type: ReactionType;
  sout_created: string;
  sout_updated: string;
};

/** A comment, a suggestion or a reply. It stands here because opinions hold comments. */
export type CommentRecord = {
  com_id: number;
  com_user: number;
  /** Text on old rows. */
  com_sond: number | string;
  /** c comment, s suggestion */
  com_type: 'c' | 's';
  /** `Commentaire audio` = voice note; `undefined` on old rows = none. */
  com_text: string;
  /** 0, or the top-level comment: replies are one level deep. */
  com_parent: number;
  com_date_created: string;
  com_date_updated: string;
  com_deleted_at: string | null;
  com_deleted_ip: string | null;
  com_modified: Flag;
  com_mute: Flag;
  com_like_count: number;
  com_love_count: number;
  com_haha_count: number;
  com_wow_count: number;
  com_sad_count: number;
  com_angry_count: number;
  com_bravo_count: number;
  com_fear_count: number;
  com_prayer_count: number;
  soutiens_count: number;
  /** The viewer's, at most one. */
  soutiens: Reaction[];
  subcomments_count: number;
  subcomments: CommentRecord[];
  options: PollOption[];
  votes_count: number;
  /** The viewer's, at most one. */
  get_user_vote: Vote[];
  user: UserRow;
  /** The address of its one file. */
  attachment: string | null;
  /** Null with a file on old rows: the extension tells. */
  attachement_type: 'image' | 'video' | 'audio' | null;
  /** As sent: ms of a voice note, seconds of a video. */
  attachement_duration: number | null;
  attachement_filename: string | null;
};

export type OpinionRecord = {
  sond_id: number;
  sond_user: number;
  user: UserRow;
  /** Order and mark of the feeds. */
  sond_created_at: string;
  /** The publication time that is shown. */
  sond_publishing: string;
  sond_edited_at: string | null;
  /** Open until then. */
  sond_finished_at: string;
  sond_device_os: 'iOS' | 'Android' | 'Web' | 'Huawei';
  /** Old rows hold the text `null` or `undefined`. */
  sond_place_name: string | null;
  sond_caption: string;
  /** #RRGGBB, #FFFFFF = none */
  sond_background: string;
  sond_activity: 'UPDATE_PROFILE_PICTURE' | 'UPDATE_COVER_PICTURE' | 'PLANNED_OPINION' | null;
  sond_type: 'image' | 'video' | null;
  /** The main picture, or the video itself. */
  sond_picture: string | null;
  sond_thumbnail: string | null;
  sond_width: number | null;
  sond_height: number | null;
  sond_size: number | null;
  /** Seconds, with decimals. */
  sond_duration: number | null;
  sond_extension: string | null;
  sond_mime_type: string | null;
  sond_media_download: Flag;
  sond_audio: string | null;
  /** The title of the audio clip, or `voice note`. */
  sond_filename: string | null;
  attachments: Attachment[];
  options: PollOption[];
  votes_count: number;
  /** The viewer's, at most one. */
  get_user_vote: Vote[];
  can_user_vote: Flag;
  soutiens_count: number;
  sond_like_count: number;
  sond_love_count: number;
  sond_haha_count: number;
  sond_wow_count: number;
  sond_sad_count: number;
  sond_angry_count: number;
  sond_bravo_count: number;
  sond_fear_count: number;
  sond_prayer_count: number;
  /** The viewer's, at most one. */
  soutiens: Reaction[];
  comments_count: number;
  suggestions_count: number;
  /** The viewer's own ones, as are suggestions and shares. */
  comments: CommentRecord[];
  suggestions: CommentRecord[];
  last_comment: CommentRecord | null;
  shares_count: number;
  shares: unknown[];
  sond_views: number;
  bookmark_count: number;
  is_bookmarked: Flag;
  user_sond_muted: Flag;
  /** Coins received by gifts: a sum, which may come as a text. */
  sond_total_recompense: number | string;
  /** The viewer gave one. */
  sond_gifts_given: Flag;
  recompenses: unknown[];
  /** 0 public, 1 buddies or agora */
  sond_diffusion: 0 | 1;
  /** ago_id, 0 = none */
  sond_group: number;
  agora: { ago_id: number; ago_title: string; ago_private: Flag } | null;
  /** The author may read poll statistics. */
  sond_gold: Flag;
  sond_pinned: Flag;
  sond_sponsored: Flag;
  sond_remaining_sponsored_views: number;
  /** On a re-share the source. */
  shared_opinion_data: OpinionRecord | null;
  can_user_view_shared_opinion: Flag;
};

export type OpinionDuration = {
  duree_tag: 'ONE_DAY' | 'THREE_DAYS' | 'ONE_WEEK' | 'ONE_MONTH';
  duree_en: string;
  duree_fr: string;
};

/** With a page of any feed. */
export type OpinionsAnswer = Answer<{ opinions: PageEnvelope<OpinionRecord> }>;

/** Reactions, shares and deletions answer the opinion as it is now. */
export type OpinionAnswer = Answer<{ opinion: OpinionRecord }>;

/** `comment` is there after a vote in a comment's poll. */
export type VoteAnswer = Answer<{ opinion: OpinionRecord; already_voted: boolean; comment?: CommentRecord }>;

export type ProfileOpinionsAnswer = {
  opinions: PageEnvelope<OpinionRecord>;
  pinned_opinion: OpinionRecord | null;
};

/** What is newer than a mark; `users` are the authors' pictures. The phone adds the agora. */
export type LastOpinionsPoll = { last_opinions: number; users: string[]; opinions: OpinionRecord[]; ago_id?: number };

/** YYYY-MM-DD HH:MM:SS: the first 19 characters of a sond_created_at, T made a blank. */
export type NewestSeen = string;

/** `promoted` is the paid opinion that stands above a feed's first page. */
export type OpinionPage = PageResult<OpinionRecord> & { promoted?: OpinionRecord | null };

/** A feed as the phone keeps it for the next start. */
export type FeedSnapshot = { pages: OpinionPage[]; pageParams: (number | null)[] };
