import { notFound, refuse } from '../core/answers';
import type { View } from '../core/routes';
import type { StoredOpinion } from '../rows/opinions';
import type { StoredMembership } from '../rows/chatsAgorasStories';
import type { State } from '../state';
import { areBuddies, isBlockedEitherWay } from './people';

/** The membership, or an open request or invitation. */
export function membershipOf(state: State, agora: number, user: number): StoredMembership | undefined {
  return state.memberships.find((membership) => membership.agm_agora === agora && membership.agm_user === user);
}

export function isMember(state: State, agora: number, user: number): boolean {
  return membershipOf(state, agora, user)?.agm_status === 1;
}

export function isAdministrator(state: State, agora: number, user: number): boolean {
  const membership = membershipOf(state, agora, user);
  return membership?.agm_status === 1 && membership.agm_role === 2;
}

/** Whether the opinion is published. The `sond_created_at` of a scheduled one is in the future. */
export function isPublished({ state }: View, opinion: StoredOpinion): boolean {
  return state.clock.isPast(opinion.sond_created_at);
}

export const isPublic = (opinion: StoredOpinion) => opinion.sond_diffusion === 0;

/** Whether the viewer may open the opinion. */
export function canSee(view: View, opinion: StoredOpinion): boolean {
  const { state, viewer } = view;
  const me = viewer.user_id;
  const author = opinion.sond_user;
  if (author === me) return true;
  if (!isPublished(view, opinion) || state.users.get(author)?.state !== 'active') return false;
  if (isBlockedEitherWay(state, me, author)) return false;
  if (isPublic(opinion)) return true;
  return opinion.sond_group === 0 ? areBuddies(state, me, author) : isMember(state, opinion.sond_group, me);
}

/** Whether the opinion appears in the viewer's feeds, clips and counts of new opinions. */
export function isInFeeds(view: View, opinion: StoredOpinion): boolean {
  const { state, viewer } = view;
  return (
    isPublished(view, opinion) &&
    canSee(view, opinion) &&
    !state.mutes.has(viewer.user_id, opinion.sond_user) &&
    !state.mutedOpinions.has(viewer.user_id, opinion.sond_id)
  );
}

/** The opinion. Ends the call with 404 if the viewer may not see it. */
export function visibleOpinion(view: View, id: number | null): StoredOpinion {
  const opinion = view.state.opinions.get(id);
  if (!opinion || !canSee(view, opinion)) notFound('No such opinion');
  return opinion;
}

/** An opinion of the viewer. Refuses those of others. */
export function ownOpinion(view: View, id: number): StoredOpinion {
  const opinion = visibleOpinion(view, id);
  if (opinion.sond_user !== view.viewer.user_id) refuse();
  return opinion;
}
