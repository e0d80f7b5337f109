import type { OpinionRecord } from '@/core/records/opinions';
import type { PageEnvelope } from '@/core/records/page';
import { newestFirst } from '../core/order';
import { OPINIONS_A_PAGE, type Call, type View } from '../core/routes';
import type { StoredOpinion } from '../rows/opinions';
import { opinionRecord } from './opinions';
import { buddyIds, matchOf, userOf } from './people';
import { isInFeeds, isMember, isPublic } from './visibility';

export function newestOpinionsFirst(rows: StoredOpinion[]): StoredOpinion[] {
  return newestFirst(rows, (opinion) => opinion.sond_created_at);
}

/** The opinions of the viewer, of buddies and followed users, and of the viewer's agoras. */
export function homeFeed(view: View): StoredOpinion[] {
  const { state, viewer } = view;
  const me = viewer.user_id;
  const authors = new Set([me, ...buddyIds(state, me), ...state.fans.from(me).map(({ to }) => to)]);
  return newestOpinionsFirst(
    state.opinions.filter(
      (opinion) =>
        (authors.has(opinion.sond_user) || isMember(state, opinion.sond_group, me)) && isInFeeds(view, opinion),
    ),
  );
}

export function recentFeed(view: View): StoredOpinion[] {
  return newestOpinionsFirst(view.state.opinions.filter((opinion) => isPublic(opinion) && isInFeeds(view, opinion)));
}

/** The opinions with most reactions, comments, votes, shares and re-shares first. */
export function viralFeed(view: View): StoredOpinion[] {
  const { state } = view;
  const counts = new Map<number, number>();
  const count = (id: number | null) => {
    if (id !== null) counts.set(id, (counts.get(id) ?? 0) + 1);
  };
  for (const reaction of state.reactions.all()) count(reaction.sout_opinion);
  for (const comment of state.comments.all()) count(comment.com_sond);
  for (const vote of state.votes.all()) count(vote.vote_opinion);
  for (const share of state.shares.all()) count(share.share_opinion);
  for (const reshare of state.opinions.all()) count(reshare.shared_opinion);
  return recentFeed(view).sort((a, b) => (counts.get(b.sond_id) ?? 0) - (counts.get(a.sond_id) ?? 0));
}

/** The opinions of others. Those of the authors who match the viewer best come first. */
export function forYouFeed(view: View): StoredOpinion[] {
  const { state, viewer } = view;
  const match = (opinion: StoredOpinion) => matchOf(viewer, userOf(state, opinion.sond_user));
  return recentFeed(view)
    .filter((opinion) => opinion.sond_user !== viewer.user_id)
    .sort((a, b) => match(b) - match(a));
}

/** A random but constant order, so that pages follow each other. Sorts by a hash of the id. */
export function randomFeed(view: View): StoredOpinion[] {
  const hash = ({ sond_id }: StoredOpinion) => Math.imul(sond_id, 0x9e3779b1) >>> 0;
  return recentFeed(view).sort((a, b) => hash(a) - hash(b));
}

export function clips(view: View): StoredOpinion[] {
  return recentFeed(view).filter((opinion) => opinion.media !== null);
}

export function opinionPage(call: Call, rows: StoredOpinion[]): PageEnvelope<OpinionRecord> {
  return call.page(rows, (opinion) => opinionRecord(call, opinion), OPINIONS_A_PAGE);
}

/** Repeats the last opinion of page 1 at the start of page 2, as happens when an opinion is published in between. */
export function feedPage(call: Call, rows: StoredOpinion[]): PageEnvelope<OpinionRecord> {
  return opinionPage(call, [...rows.slice(0, OPINIONS_A_PAGE), ...rows.slice(OPINIONS_A_PAGE - 1)]);
}
