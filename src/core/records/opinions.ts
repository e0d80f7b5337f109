import type { Answer, Flag, PageEnvelope, PageResult } from './page';
import type { UserRow } from './profile';

export type Attachment = {
  attach_id: number;
  /** The sond_id or chat_messages_id. */
  attach_model_id: number;
  attach_model_type: string;
  attach_index: number | null;
  attach_url: string;
  attach_type: 'image' | 'video' | 'audio' | 'document';
  attach_mime_type: string | null;
  /** For a document in a chat, the whole file name. */
  attach_extension: string | null;
  /** Only on opinions. */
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
  /** The text of the choice. */
  opt_libelle: string;
  opt_type: 'image' | 'video' | null;
  opt_image: string | null;
  opt_thumbnail: string | null;
  opt_width: number | null;
  opt_height: number | null;
  opt_size: number | null;
  /** In seconds. */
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
  /** The ip_country_id of a `Country`. */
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
  /** 0 if the reaction is to the opinion itself. */
  sout_comment: number;
  sout_story: null;
  sout_type: ReactionType;
  sout_created: string;
  sout_updated: string;
};

/** A comment, a suggestion or a reply. Defined here, since opinions contain comments. */
export type CommentRecord = {
  com_id: number;
  com_user: number;
  /** A string on old rows. */
  com_sond: number | string;
  /** c: comment, s: suggestion */
  com_type: 'c' | 's';
  /** "Commentaire audio" for a voice note. Old rows may contain the string "undefined" instead of an empty text. */
  com_text: string;
  /** 0, or the id of the top-level comment. Replies have no replies of their own. */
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
  /** The viewer's own. At most one entry. */
  soutiens: Reaction[];
  subcomments_count: number;
  subcomments: CommentRecord[];
  options: PollOption[];
  votes_count: number;
  /** The viewer's own. At most one entry. */
  get_user_vote: Vote[];
  user: UserRow;
  /** The URL of the comment's file. */
  attachment: string | null;
  /** Old rows may have null although there is a file. Then the file's extension determines the type. */
  attachement_type: 'image' | 'video' | 'audio' | null;
  /** Milliseconds for a voice note, seconds for a video. */
  attachement_duration: number | null;
  attachement_filename: string | null;
};

export type OpinionRecord = {
  sond_id: number;
  sond_user: number;
  user: UserRow;
  /** Feeds are sorted by this time, and load newer opinions by it. */
  sond_created_at: string;
  /** The publication time that users see. */
  sond_publishing: string;
  sond_edited_at: string | null;
  /** The poll closes at this time. */
  sond_finished_at: string;
  sond_device_os: 'iOS' | 'Android' | 'Web' | 'Huawei';
  /** Old rows may contain the string "null" or "undefined" instead of null. */
  sond_place_name: string | null;
  sond_caption: string;
  /** #RRGGBB. #FFFFFF means no background colour. */
  sond_background: string;
  sond_activity: 'UPDATE_PROFILE_PICTURE' | 'UPDATE_COVER_PICTURE' | 'PLANNED_OPINION' | null;
  sond_type: 'image' | 'video' | null;
  /** The URL of the main picture or video. */
  sond_picture: string | null;
  sond_thumbnail: string | null;
  sond_width: number | null;
  sond_height: number | null;
  sond_size: number | null;
  /** In seconds, with decimals. */
  sond_duration: number | null;
  sond_extension: string | null;
  sond_mime_type: string | null;
  /** Whether users may download the files. */
  sond_media_download: Flag;
  sond_audio: string | null;
  /** The title of the audio clip, or `voice note`. */
  sond_filename: string | null;
  attachments: Attachment[];
  options: PollOption[];
  votes_count: number;
  /** The viewer's own. At most one entry. */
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
  /** The viewer's own. At most one entry. */
  soutiens: Reaction[];
  comments_count: number;
  suggestions_count: number;
  /** Only the viewer's own, like `suggestions` and `shares`. */
  comments: CommentRecord[];
  suggestions: CommentRecord[];
  last_comment: CommentRecord | null;
  shares_count: number;
  shares: unknown[];
  sond_views: number;
  bookmark_count: number;
  is_bookmarked: Flag;
  user_sond_muted: Flag;
  /** The coins received as gifts. May be a string. */
  sond_total_recompense: number | string;
  /** Whether the viewer has sent a gift for this opinion. */
  sond_gifts_given: Flag;
  recompenses: unknown[];
  /** 0: public, 1: buddies or agora */
  sond_diffusion: 0 | 1;
  /** The ago_id of the opinion's agora, or 0. */
  sond_group: number;
  agora: { ago_id: number; ago_title: string; ago_private: Flag } | null;
  /** Whether the author may see the statistics of the poll. */
  sond_gold: Flag;
  sond_pinned: Flag;
  sond_sponsored: Flag;
  sond_remaining_sponsored_views: number;
  /** For a re-share, the original opinion. */
  shared_opinion_data: OpinionRecord | null;
  can_user_view_shared_opinion: Flag;
};

export type OpinionDuration = {
  duree_tag: 'ONE_DAY' | 'THREE_DAYS' | 'ONE_WEEK' | 'ONE_MONTH';
  duree_en: string;
  duree_fr: string;
};

/** The answer of every feed. */
export type OpinionsAnswer = Answer<{ opinions: PageEnvelope<OpinionRecord> }>;

/** Reactions, shares and deletions return the updated opinion. */
export type OpinionAnswer = Answer<{ opinion: OpinionRecord }>;

/** `comment`: only after a vote in a comment's poll. */
export type VoteAnswer = Answer<{ opinion: OpinionRecord; already_voted: boolean; comment?: CommentRecord }>;

export type ProfileOpinionsAnswer = {
  opinions: PageEnvelope<OpinionRecord>;
  pinned_opinion: OpinionRecord | null;
};

/**
 * Opinions newer than a given time, loaded by polling. `last_opinions`: their number. `users`: the authors' pictures.
 * `ago_id`: added by the app.
 */
export type LastOpinionsPoll = { last_opinions: number; users: string[]; opinions: OpinionRecord[]; ago_id?: number };

/** A sond_created_at in the form YYYY-MM-DD HH:MM:SS. */
export type NewestSeen = string;

/** `promoted`: the paid opinion above the first page of a feed. */
export type OpinionPage = PageResult<OpinionRecord> & { promoted?: OpinionRecord | null };

/** A feed as it is stored for the next start. */
export type FeedSnapshot = { pages: OpinionPage[]; pageParams: (number | null)[] };
