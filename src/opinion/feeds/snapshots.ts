import type { InfiniteData } from '@tanstack/react-query';
import { isOpinion } from '@/core/api/checks';
import { persistedQuery } from '@/core/cache/persistedQuery';
import { opinionKeys } from '@/core/cache/keys';
import type { OpinionPage } from '@/core/records/opinions';
import { type FeedName, feeds } from './feeds';

export type OpinionPages = InfiniteData<OpinionPage, number>;

/** The page number of opinions from a snapshot or a poll. They aren't a page of the server: page 1 is loaded next. */
export const BEFORE_PAGE_ONE = 0;

/** A longer snapshot would slow down the start. When the user reaches its end, the feed reloads anyway. */
const MAX_PAGES = 5;

/**
 * The feed as it was in the last run. Undefined if it has no opinions: page 1 loads when the user reaches the end of
 * the snapshot, and an empty list has no end to reach.
 */
export function snapshotOf(name: FeedName): OpinionPages | undefined {
  const stored = feeds[name].snapshot.get()?.pages ?? [];
  const pages = stored.map((page) => ({
    ...page,
    data: page.data.filter(isOpinion),
    promoted: isOpinion(page.promoted) ? page.promoted : null,
    receivedIds: undefined,
    nextPage: 1, // the stored page numbers are outdated
  }));
  if (pages.every(({ data }) => data.length === 0)) return undefined;
  return { pages, pageParams: pages.map(() => BEFORE_PAGE_ONE) };
}

const persistedFeed = (name: FeedName) =>
  persistedQuery(opinionKeys.list(name), {
    get: () => snapshotOf(name),
    set: ({ pages, pageParams }: OpinionPages) =>
      feeds[name].snapshot.set({ pages: pages.slice(0, MAX_PAGES), pageParams: pageParams.slice(0, MAX_PAGES) }),
  });

/** Snapshots are also written while no screen shows their list. */
export const feedSnapshots = {
  Home: persistedFeed('Home'),
  ForYou: persistedFeed('ForYou'),
  Recent: persistedFeed('Recent'),
  Viral: persistedFeed('Viral'),
};
