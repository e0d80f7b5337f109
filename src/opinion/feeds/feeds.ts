import { opinionKeys } from '@/core/cache/keys';
import type { FeedSnapshot, OpinionRecord } from '@/core/records/opinions';
import { storage } from '@/core/storage/storage';
import type { Stored } from '@/core/storage/stored';
import * as api from './api';
import { type MarkedFeed, moveMark } from './lastOpinions';

export type FeedName = 'Home' | 'ForYou' | 'Recent' | 'Viral';

type Feed = {
  fetchPage: api.FetchPage;
  snapshot: Stored<FeedSnapshot>;
  /** Its first page moves this mark. */
  mark?: MarkedFeed;
  /** True asks it to reload, now or when it is next opened. */
  refreshFlag?: Stored<boolean>;
  /** The paid opinion that stands first. */
  promoted?: { queryKey: readonly string[]; fetch: (signal: AbortSignal) => Promise<OpinionRecord[]> };
};

/** All that the four feeds differ in. */
export const feeds: Record<FeedName, Feed> = {
  Home: {
    fetchPage: api.fetchHomeOpinions,
    snapshot: storage.homeOpinionsCache,
    mark: 'Home',
    promoted: { queryKey: opinionKeys.sponsoredOpinions('Home'), fetch: api.fetchSponsoredOpinions },
  },
  ForYou: {
    fetchPage: api.fetchRandomOrForYouOpinions,
    snapshot: storage.randomOrForYouOpinionsCache,
    refreshFlag: storage.refreshForYouState,
    promoted: { queryKey: opinionKeys.boostedOpinions('ForYou'), fetch: api.fetchBoostedOpinions },
  },
  Recent: { fetchPage: api.fetchRecentsOpinions, snapshot: storage.recentsOpinionsCache, mark: 'Recent' },
  Viral: {
    fetchPage: api.fetchViralsOpinions,
    snapshot: storage.viralsOpinionsCache,
    refreshFlag: storage.refreshViralState,
  },
};

export async function loadFeedPage(name: FeedName, page: number, signal?: AbortSignal) {
  const { fetchPage, mark, refreshFlag } = feeds[name];
  const loaded = await fetchPage(page, signal);
  refreshFlag?.set(false);
  if (mark && page === 1 && loaded.data[0]) moveMark(mark, loaded.data[0]);
  return loaded;
}
