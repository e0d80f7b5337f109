import { focusManager, hashKey, type InfiniteData } from '@tanstack/react-query';
import { isOpinion } from '@/core/api/checks';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import type { OpinionPage } from './api';
import { type FeedName, feeds } from './feeds';

export type OpinionPages = InfiniteData<OpinionPage, number>;

/** The number of a page that is none of the back end's. A reload asks for page 1 in its place. */
export const BEFORE_PAGE_ONE = 0;

/** A snapshot is read before the first frame, and reloaded when its end is reached: a longer one would only cost. */
const MOST_PAGES = 5;
/** Writing waits for the tap that caused it to be drawn. */
const WRITE_AFTER_MS = 500;

/** The feed as the last run left it. One without opinions counts as none: it would never be read to its end. */
export function snapshotOf(name: FeedName): OpinionPages | undefined {
  const stored = feeds[name].snapshot.get()?.pages ?? [];
  const pages = stored.map((page) => ({ ...page, data: page.data.filter(isOpinion) }));
  if (pages.every(({ data }) => data.length === 0)) return undefined;
  // Its page numbers are of no use any more: whatever is loaded next begins with page 1.
  return { pages, pageParams: pages.map(() => BEFORE_PAGE_ONE) };
}

const unwritten = perSession(() => new Set<FeedName>());

function writeSnapshots() {
  if (!session.state().access_token) return;
  for (const name of unwritten()) {
    const list = queryClient.getQueryData<OpinionPages>(opinionKeys.list(name));
    if (!list) continue;
    feeds[name].snapshot.set({
      pages: list.pages.slice(0, MOST_PAGES),
      pageParams: list.pageParams.slice(0, MOST_PAGES),
    });
  }
  unwritten().clear();
}

const names = new Map((Object.keys(feeds) as FeedName[]).map((name) => [hashKey(opinionKeys.list(name)), name]));

// A snapshot follows its list whether or not a screen shows it.
queryClient.getQueryCache().subscribe((event) => {
  const name = names.get(event.query.queryHash);
  if (!name || event.type !== 'updated' || event.action.type !== 'success') return;
  if (unwritten().size === 0) setTimeout(writeSnapshots, WRITE_AFTER_MS);
  unwritten().add(name);
});
focusManager.subscribe(writeSnapshots); // an app in the background may not come back
