import type { ProfileEditData } from '@/core/records/profile';
import type { View } from '../core/routes';
import type { StoredComment, StoredOpinion } from '../rows/opinions';
import type { StoredUser } from '../rows/people';
import { newestOpinionsFirst } from './feeds';
import type { ProfileCounts } from './people';
import { canSee, isPublished } from './visibility';

/** The opinions of a user that the viewer may see, including muted ones. */
export function opinionsOf(view: View, id: number): StoredOpinion[] {
  return newestOpinionsFirst(
    view.state.opinions.filter(
      (opinion) => opinion.sond_user === id && isPublished(view, opinion) && canSee(view, opinion),
    ),
  );
}

export function countsOf(view: View, id: number): ProfileCounts {
  const { state } = view;
  const top = topComments(view).filter((comment) => comment.com_user === id);
  return {
    sond_soutiens_count: String(
      state.reactions.count(({ sout_opinion, sout_comment }) =>
        sout_comment === 0
          ? state.opinions.get(sout_opinion)?.sond_user === id
          : state.comments.get(sout_comment)?.com_user === id,
      ),
    ),
    opinions_count: state.opinions.count((opinion) => opinion.sond_user === id && isPublished(view, opinion)),
    votes_count: state.votes.count((vote) => vote.vote_user === id),
    top_comments_count: top.filter((comment) => comment.com_type === 'c').length,
    top_suggestions_count: top.filter((comment) => comment.com_type === 's').length,
  };
}

/** The comment and the suggestion with most reactions of each opinion. */
function topComments({ state }: View): StoredComment[] {
  const reactions = new Map<number, number>();
  for (const { sout_comment } of state.reactions.all()) {
    reactions.set(sout_comment, (reactions.get(sout_comment) ?? 0) + 1);
  }
  const reactionCount = ({ com_id }: StoredComment) => reactions.get(com_id) ?? 0;
  const best = new Map<string, StoredComment>();
  for (const comment of state.comments.all()) {
    const key = `${comment.com_sond}${comment.com_type}`;
    const bestSoFar = best.get(key);
    if (reactionCount(comment) > (bestSoFar ? reactionCount(bestSoFar) : 0)) best.set(key, comment);
  }
  return [...best.values()];
}

export function editData(user: StoredUser): ProfileEditData {
  const { prof_title, prof_description, prof_email, prof_site_web, prof_phone, prof_birthday } = user.profile;
  return {
    user_civility: user.user_civility,
    user_surname: user.user_surname,
    user_name: user.user_name,
    user_username: user.user_username,
    user_pays: user.user_pays,
    user_ville: user.user_ville,
    user_email: user.user_email,
    user_visible: user.user_visible,
    categories: user.categories,
    profile: { prof_title, prof_description, prof_email, prof_site_web, prof_phone, prof_birthday },
  };
}
