import type { StoredComment, StoredOpinion } from '../rows/opinions';
import type { State } from '../state';

/** Deletes an opinion with its comments, votes and reactions. Re-shares stay, without the original. */
export function removeOpinion(state: State, opinion: StoredOpinion): void {
  const { sond_id } = opinion;
  state.opinions.remove(opinion);
  state.attachments.removeWhere((one) => one.attach_model === 'opinion' && one.attach_model_id === sond_id);
  state.options.removeWhere((one) => one.opt_opinion === sond_id);
  state.votes.removeWhere((one) => one.vote_opinion === sond_id);
  state.reactions.removeWhere((one) => one.sout_opinion === sond_id);
  state.comments.removeWhere((one) => one.com_sond === sond_id);
  state.shares.removeWhere((one) => one.share_opinion === sond_id);
  state.views.removeWhere((one) => one.view_opinion === sond_id);
  state.sponsorings.removeWhere((one) => one.sponsor_opinion_id === sond_id);
  for (const pairs of [state.bookmarks, state.mutedOpinions]) {
    for (const { from } of pairs.to(sond_id)) pairs.remove(from, sond_id);
  }
}

/** Deletes a comment with its poll, reactions and replies. */
export function removeComment(state: State, comment: StoredComment): void {
  const { com_id } = comment;
  for (const reply of state.comments.filter((one) => one.com_parent === com_id)) removeComment(state, reply);
  state.comments.remove(comment);
  state.options.removeWhere((one) => one.opt_comment === com_id);
  state.votes.removeWhere((one) => one.vote_comment === com_id);
  state.reactions.removeWhere((one) => one.sout_comment === com_id);
}
