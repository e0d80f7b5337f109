import { withTimeout } from '@/async/withTimeout';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { FeedSnapshot, OpinionPage, OpinionRecord } from '@/core/records/opinions';
import { storage } from '@/core/storage/storage';
import type { Stored } from '@/core/storage/stored';
import * as api from './api';
import { type MarkedFeed, setNewestSeen } from './lastOpinions';

export type FeedName = 'Home' | 'ForYou' | 'Recent' | 'Viral';

type Feed = {
  fetchPage: api.FetchPage;
  snapshot: Stored<FeedSnapshot>;
  /** Its first page moves this mark. */
  mark?: MarkedFeed;
  /** True asks it to reload, now or when it is next opened. */
  refreshFlag?: Stored<boolean>;
  /** The paid opinion that stands first. */
  promoted?: { queryKey: readonly string[]; queryFn: (asked: { signal: AbortSignal }) => Promise<OpinionRecord[]> };
};

/** All that the four feeds differ in. */
export const feeds: Record<FeedName, Feed> = {
  Home: {
    fetchPage: api.fetchHomeOpinions,
    snapshot: storage.homeOpinionsCache,
    mark: 'Home',
    promoted: { queryKey: opinionKeys.sponsoredOpinions('Home'), queryFn: api.fetchSponsoredOpinions },
  },
  ForYou: {
    fetchPage: api.fetchRandomOrForYouOpinions,
    snapshot: storage.randomOrForYouOpinionsCache,
    refreshFlag: storage.refreshForYouState,
    promoted: { queryKey: opinionKeys.boostedOpinions('ForYou'), queryFn: api.fetchBoostedOpinions },
  },
  Recent: { fetchPage: api.fetchRecentsOpinions, snapshot: storage.recentsOpinionsCache, mark: 'Recent' },
  Viral: {
    fetchPage: api.fetchViralsOpinions,
    snapshot: storage.viralsOpinionsCache,
    refreshFlag: storage.refreshViralState,
  },
};

/** The newest paid opinion that is known. */
export function promotedOf(name: FeedName): OpinionRecord | undefined {
  const { promoted } = feeds[name];
  return promoted && queryClient.getQueryData<OpinionRecord[]>(promoted.queryKey)?.[0];
}

/** So long page 1 waits for the paid opinion, which comes with it or not at all: later it would move what is read. */
const PROMOTED_MS = 500;

export async function loadFeedPage(name: FeedName, page: number, signal?: AbortSignal): Promise<OpinionPage> {
  const { fetchPage, mark, refreshFlag, promoted } = feeds[name];
  const asked = page === 1 && promoted && queryClient.fetchQuery(promoted).catch(() => {});
  const loaded = await fetchPage(page, signal);
  if (asked) await withTimeout(PROMOTED_MS, asked).catch(() => {});
  refreshFlag?.set(false);
  if (mark && page === 1 && loaded.data[0]) setNewestSeen(mark, loaded.data[0]);
  return page === 1 ? { ...loaded, promoted: promotedOf(name) } : loaded;
}
