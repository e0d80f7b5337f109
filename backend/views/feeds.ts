import type { OpinionRecord } from '@/core/records/opinions';
import type { PageEnvelope } from '@/core/records/page';
import { newestFirst } from '../core/order';
import { OPINIONS_A_PAGE, type Call, type View } from '../core/routes';
import type { StoredOpinion } from '../rows/opinions';
import { opinionRecord } from './opinions';
import { buddyIds, matchOf, userOf } from './people';
import { isInFeeds, isMember } from './visibility';

export function newest(rows: StoredOpinion[]): StoredOpinion[] {
  return newestFirst(rows, (one) => one.sond_created_at);
}

/** The opinions of the viewer, of buddies and followed users, and of the viewer's agoras. */
export function homeFeed(view: View): StoredOpinion[] {
  const { state, viewer } = view;
  const me = viewer.user_id;
  const authors = new Set([me, ...buddyIds(state, me), ...state.fans.from(me).map(({ to }) => to)]);
  return newest(
    state.opinions.filter(
      (one) => (authors.has(one.sond_user) || isMember(state, one.sond_group, me)) && isInFeeds(view, one),
    ),
  );
}

export function recentFeed(view: View): StoredOpinion[] {
  return newest(view.state.opinions.filter((one) => one.sond_diffusion === 0 && isInFeeds(view, one)));
}

/** The opinions with most reactions, comments, votes and shares first. */
export function viralFeed(view: View): StoredOpinion[] {
  const { state } = view;
  const counts = new Map<number, number>();
  const count = (id: number | null) => id !== null && counts.set(id, (counts.get(id) ?? 0) + 1);
  for (const one of state.reactions.all()) count(one.sout_opinion);
  for (const one of state.comments.all()) count(one.com_sond);
  for (const one of state.votes.all()) count(one.vote_opinion);
  for (const one of state.shares.all()) count(one.share_opinion);
  for (const one of state.opinions.all()) count(one.shared_opinion);
  return recentFeed(view).sort((a, b) => (counts.get(b.sond_id) ?? 0) - (counts.get(a.sond_id) ?? 0));
}

export function forYouFeed(view: View): StoredOpinion[] {
  const { state, viewer } = view;
  const match = (one: StoredOpinion) => matchOf(viewer, userOf(state, one.sond_user));
  return recentFeed(view)
    .filter((one) => one.sond_user !== viewer.user_id)
    .sort((a, b) => match(b) - match(a));
}

/** A random but constant order, so that pages follow each other. */
export function randomFeed(view: View): StoredOpinion[] {
  const place = ({ sond_id }: StoredOpinion) => Math.imul(sond_id, 0x9e3779b1) >>> 0;
  return recentFeed(view).sort((a, b) => place(a) - place(b));
}

export function clips(view: View): StoredOpinion[] {
  return recentFeed(view).filter((one) => one.media !== null);
}

export function opinionPage(call: Call, rows: StoredOpinion[]): PageEnvelope<OpinionRecord> {
  return call.page(rows, (one) => opinionRecord(call, one), OPINIONS_A_PAGE);
}

/** Repeats the last opinion of page 1 at the start of page 2, as happens when an opinion is published in between. */
export function feedPage(call: Call, rows: StoredOpinion[]): PageEnvelope<OpinionRecord> {
  return opinionPage(call, [...rows.slice(0, OPINIONS_A_PAGE), ...rows.slice(OPINIONS_A_PAGE - 1)]);
}
