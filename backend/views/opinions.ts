import type {
  Attachment,
  CommentRecord,
  OpinionRecord,
  PollOption,
  Reaction,
  ReactionType,
  Vote,
} from '@/core/records/opinions';
import { attachedTo } from '../core/attachments';
import { newestFirst } from '../core/order';
import type { View } from '../core/routes';
import type { StoredAttachment, StoredComment, StoredOpinion, StoredOption } from '../rows/opinions';
import { countryOf, userRow } from './people';
import { canSee } from './visibility';

const MODEL_TYPES = { opinion: 'App\\Models\\Opinion', message: 'App\\Models\\ChatMessage' };

function attachmentRecord({ media, attach_model, ...row }: StoredAttachment): Attachment {
  const isDocument = attach_model === 'message' && media.kind === 'document';
  return {
    attach_id: row.attach_id,
    attach_model_id: row.attach_model_id,
    attach_model_type: MODEL_TYPES[attach_model],
    attach_index: row.attach_index,
    attach_url: media.url,
    attach_type: media.kind,
    attach_mime_type: media.mime,
    attach_extension: isDocument ? media.filename : media.extension, // the app sends and reads the name here
    attach_filename: attach_model === 'opinion' ? media.filename : null,
    attach_size: media.size,
    attach_width: media.width,
    attach_height: media.height,
    attach_thumbnail: media.thumbnail,
    attach_duration: media.duration,
    attach_created_at: row.attach_created_at,
    attach_updated_at: row.attach_updated_at,
  };
}

export function attachmentsOf({ state }: View, model: StoredAttachment['attach_model'], id: number): Attachment[] {
  return attachedTo(state, model, id).map(attachmentRecord);
}

/** The options of a poll, its number of votes, and the viewer's vote. `comment` is null for the poll of the opinion. */
function pollOf({ state, viewer }: View, opinion: number, comment: number | null) {
  const votes = state.votes.filter((vote) => vote.vote_opinion === opinion && vote.vote_comment === comment);
  const choices = state.options.filter((option) => option.opt_opinion === opinion && option.opt_comment === comment);
  return {
    options: choices.map((choice) => pollOption(choice, votes)),
    votes_count: votes.length,
    get_user_vote: votes.filter((vote) => vote.vote_user === viewer.user_id),
  };
}

function pollOption({ opt_id, opt_libelle, media }: StoredOption, votes: Vote[]): PollOption {
  return {
    opt_id,
    opt_libelle,
    opt_type: media && (media.kind === 'video' ? 'video' : 'image'),
    opt_image: media?.url ?? null,
    opt_thumbnail: media?.thumbnail ?? null,
    opt_width: media?.width ?? null,
    opt_height: media?.height ?? null,
    opt_size: media?.size ?? null,
    opt_duration: media?.duration ?? null,
    opt_extension: media?.extension ?? null,
    opt_mime_type: media?.mime ?? null,
    votes_count: votes.filter((vote) => vote.vote_option === opt_id).length,
  };
}

/** The reactions to a comment, or to the opinion if `comment` is 0. */
function reactionsTo({ state, viewer }: View, opinion: number, comment: number) {
  const all = state.reactions.filter(
    (reaction) => reaction.sout_opinion === opinion && reaction.sout_comment === comment,
  );
  return {
    count: (type: ReactionType) => all.filter((reaction) => reaction.sout_type === type).length,
    total: all.length,
    own: all.filter((reaction: Reaction) => reaction.sout_user === viewer.user_id),
  };
}

export function commentRecord(view: View, comment: StoredComment): CommentRecord {
  const { media, com_id, com_sond, old } = comment;
  const reactions = reactionsTo(view, com_sond, com_id);
  const replies = view.state.comments.filter((reply) => reply.com_parent === com_id);
  return {
    com_id,
    com_user: comment.com_user,
    com_sond: old ? String(com_sond) : com_sond,
    com_type: comment.com_type,
    com_text: comment.com_text,
    com_parent: comment.com_parent,
    com_date_created: comment.com_date_created,
    com_date_updated: comment.com_date_updated,
    com_deleted_at: null,
    com_deleted_ip: null,
    com_modified: comment.com_date_updated === comment.com_date_created ? 0 : 1,
    com_mute: 0,
    com_like_count: reactions.count('LIKE'),
    com_love_count: reactions.count('LOVE'),
    com_haha_count: reactions.count('HAHA'),
    com_wow_count: reactions.count('WOW'),
    com_sad_count: reactions.count('SAD'),
    com_angry_count: reactions.count('ANGRY'),
    com_bravo_count: 0,
    com_fear_count: 0,
    com_prayer_count: 0,
    soutiens_count: reactions.total,
    soutiens: reactions.own,
    subcomments_count: replies.length,
    subcomments: replies.map((reply) => commentRecord(view, reply)),
    ...pollOf(view, com_sond, com_id),
    user: userRow(view, comment.com_user),
    attachment: media?.url ?? null,
    attachement_type: media && media.kind !== 'document' && !old ? media.kind : null,
    attachement_duration: media?.duration ?? null,
    attachement_filename: media?.filename ?? null,
  };
}

export function opinionRecord(view: View, opinion: StoredOpinion): OpinionRecord {
  const { state } = view;
  const source = state.opinions.get(opinion.shared_opinion);
  const isSourceVisible = source !== undefined && canSee(view, source);
  return {
    ...opinionAlone(view, opinion),
    shared_opinion_data: isSourceVisible ? opinionAlone(view, source) : null,
    can_user_view_shared_opinion: opinion.shared_opinion === null || isSourceVisible ? 1 : 0,
  };
}

/** An opinion without the original of a re-share. Originals are nested only one level deep. */
function opinionAlone(view: View, opinion: StoredOpinion): OpinionRecord {
  const { state, viewer } = view;
  const { media, audio, sond_id, sond_user } = opinion;
  const me = viewer.user_id;
  const reactions = reactionsTo(view, sond_id, 0);
  const comments = state.comments.filter((comment) => comment.com_sond === sond_id);
  const ownComments = comments
    .filter((comment) => comment.com_user === me)
    .map((comment) => commentRecord(view, comment));
  const [lastComment] = newestFirst(
    comments.filter((comment) => comment.com_parent === 0),
    (comment) => comment.com_date_created,
  );
  const shares = state.shares.filter((share) => share.share_opinion === sond_id);
  const reshares = state.opinions.filter((reshare) => reshare.shared_opinion === sond_id);
  const gifts = state.gifts.filter((gift) => gift.recom_sond_id === sond_id);
  const agora = state.agoras.get(opinion.sond_group);
  const sponsoring = state.sponsorings.find((sponsoring) => sponsoring.sponsor_opinion_id === sond_id);
  return {
    sond_id,
    sond_user,
    user: userRow(view, sond_user),
    sond_created_at: opinion.sond_created_at,
    sond_publishing: opinion.sond_publishing,
    sond_edited_at: opinion.sond_edited_at,
    sond_finished_at: opinion.sond_finished_at,
    sond_device_os: opinion.sond_device_os,
    sond_place_name: opinion.sond_place_name,
    sond_caption: opinion.sond_caption,
    sond_background: opinion.sond_background,
    sond_activity: opinion.sond_activity,
    sond_type: media && (media.kind === 'video' ? 'video' : 'image'),
    sond_picture: media?.url ?? null,
    sond_thumbnail: media?.thumbnail ?? null,
    sond_width: media?.width ?? null,
    sond_height: media?.height ?? null,
    sond_size: media?.size ?? null,
    sond_duration: media?.duration ?? null,
    sond_extension: media?.extension ?? null,
    sond_mime_type: media?.mime ?? null,
    sond_media_download: opinion.sond_media_download,
    sond_audio: audio?.url ?? null,
    sond_filename: audio?.filename ?? null,
    attachments: attachmentsOf(view, 'opinion', sond_id),
    ...pollOf(view, sond_id, null),
    can_user_vote: canVote(view, opinion) ? 1 : 0,
    soutiens_count: reactions.total,
    sond_like_count: reactions.count('LIKE'),
    sond_love_count: reactions.count('LOVE'),
    sond_haha_count: reactions.count('HAHA'),
    sond_wow_count: reactions.count('WOW'),
    sond_sad_count: reactions.count('SAD'),
    sond_angry_count: reactions.count('ANGRY'),
    sond_bravo_count: 0,
    sond_fear_count: 0,
    sond_prayer_count: 0,
    soutiens: reactions.own,
    comments_count: comments.filter((comment) => comment.com_type === 'c').length,
    suggestions_count: comments.filter((comment) => comment.com_type === 's').length,
    comments: ownComments.filter((comment) => comment.com_type === 'c'),
    suggestions: ownComments.filter((comment) => comment.com_type === 's'),
    last_comment: lastComment ? commentRecord(view, lastComment) : null,
    shares_count: shares.length + reshares.length,
    shares: [
      ...shares.filter((share) => share.share_user === me).map(({ share_id }) => ({ share_id })),
      ...reshares.filter((reshare) => reshare.sond_user === me).map((reshare) => ({ sond_id: reshare.sond_id })),
    ],
    sond_views: opinion.sond_views,
    bookmark_count: state.bookmarks.to(sond_id).length,
    is_bookmarked: state.bookmarks.has(me, sond_id) ? 1 : 0,
    user_sond_muted: state.mutedOpinions.has(me, sond_id) ? 1 : 0,
    // A text, as databases return sums.
    sond_total_recompense: String(gifts.reduce((sum, gift) => sum + gift.recom_coins, 0)),
    sond_gifts_given: gifts.some((gift) => gift.recom_user === me) ? 1 : 0,
    recompenses: [],
    sond_diffusion: opinion.sond_diffusion,
    sond_group: opinion.sond_group,
    agora: agora ? { ago_id: agora.ago_id, ago_title: agora.ago_title, ago_private: agora.ago_private } : null,
    sond_gold: state.users.get(sond_user)?.user_gold ?? 0,
    sond_pinned: opinion.sond_pinned,
    sond_sponsored: sponsoring ? 1 : 0,
    sond_remaining_sponsored_views: sponsoring ? sponsoring.sponsor_targeted_views - sponsoring.brought_views : 0,
    shared_opinion_data: null,
    can_user_view_shared_opinion: 1,
  };
}

/** Whether the poll is open to the viewer's country. `sond_finished_at` says how long it is open. */
export function canVote({ state, viewer }: View, opinion: StoredOpinion): boolean {
  const country = countryOf(state, viewer);
  return opinion.countries.length === 0 || (country !== null && opinion.countries.includes(country));
}
