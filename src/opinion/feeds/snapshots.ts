import type { InfiniteData } from '@tanstack/react-query';
import { isOpinion } from '@/core/api/checks';
import { persistedQuery } from '@/core/cache/persistedQuery';
import { opinionKeys } from '@/core/cache/keys';
import type { OpinionPage } from '@/core/records/opinions';
import { type FeedName, feeds } from './feeds';

export type OpinionPages = InfiniteData<OpinionPage, number>;

/** The number of a page that is none of the back end's. A reload asks for page 1 in its place. */
export const BEFORE_PAGE_ONE = 0;

/** A snapshot is read before the first frame, and reloaded when its end is reached: a longer one would only cost. */
const MOST_PAGES = 5;

/** The feed as the last run left it. One without opinions counts as none: it would never be read to its end. */
export function snapshotOf(name: FeedName): OpinionPages | undefined {
  const stored = feeds[name].snapshot.get()?.pages ?? [];
  const pages = stored.map((page) => ({
    ...page,
    data: page.data.filter(isOpinion),
    promoted: isOpinion(page.promoted) ? page.promoted : null,
    sent: undefined,
    nextPage: page.nextPage ?? 1, // its end leads on: since the last run there may be more
  }));
  if (pages.every(({ data }) => data.length === 0)) return undefined;
  // Its page numbers are of no use any more: whatever is loaded next begins with page 1.
  return { pages, pageParams: pages.map(() => BEFORE_PAGE_ONE) };
}

const keptFeed = (name: FeedName) =>
  persistedQuery(opinionKeys.list(name), {
    get: () => snapshotOf(name),
    set: ({ pages, pageParams }: OpinionPages) =>
      feeds[name].snapshot.set({ pages: pages.slice(0, MOST_PAGES), pageParams: pageParams.slice(0, MOST_PAGES) }),
  });

/** A snapshot follows its list whether or not a screen shows it. */
export const feedSnapshots = {
  Home: keptFeed('Home'),
  ForYou: keptFeed('ForYou'),
  Recent: keptFeed('Recent'),
  Viral: keptFeed('Viral'),
};
