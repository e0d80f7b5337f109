import type { StoredComment, StoredOpinion } from '../rows/opinions';
import type { State } from '../state';

/**
 * Deletes an opinion with its comments, votes and reactions. Those of its comments contain its id too. Re-shares stay,
 * without the original.
 */
export function removeOpinion(state: State, opinion: StoredOpinion): void {
  const { sond_id } = opinion;
  state.opinions.remove(opinion);
  state.attachments.removeWhere(
    (attachment) => attachment.attach_model === 'opinion' && attachment.attach_model_id === sond_id,
  );
  state.options.removeWhere((option) => option.opt_opinion === sond_id);
  state.votes.removeWhere((vote) => vote.vote_opinion === sond_id);
  state.reactions.removeWhere((reaction) => reaction.sout_opinion === sond_id);
  state.comments.removeWhere((comment) => comment.com_sond === sond_id);
  state.shares.removeWhere((share) => share.share_opinion === sond_id);
  state.views.removeWhere((view) => view.view_opinion === sond_id);
  state.sponsorings.removeWhere((sponsoring) => sponsoring.sponsor_opinion_id === sond_id);
  state.bookmarks.removeTo(sond_id);
  state.mutedOpinions.removeTo(sond_id);
}

/** Deletes a comment with its poll, reactions and replies. */
export function removeComment(state: State, comment: StoredComment): void {
  const { com_id } = comment;
  for (const reply of state.comments.filter(({ com_parent }) => com_parent === com_id)) removeComment(state, reply);
  state.comments.remove(comment);
  state.options.removeWhere((option) => option.opt_comment === com_id);
  state.votes.removeWhere((vote) => vote.vote_comment === com_id);
  state.reactions.removeWhere((reaction) => reaction.sout_comment === com_id);
}
