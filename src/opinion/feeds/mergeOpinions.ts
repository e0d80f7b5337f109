import type { QueryKey } from '@tanstack/react-query';
import { RESTORED_FROM_DISK } from '@/core/cache/persistedQuery';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import type { LastOpinionsPoll, OpinionRecord } from '@/core/records/opinions';
import { promotedOf } from './feeds';
import { isOutdated, type MarkedFeed, setNewestSeenInAgora, setNewestSeen } from './lastOpinions';
import { BEFORE_PAGE_ONE, type OpinionPages, snapshotOf } from './snapshots';

const MOST_MERGED = 6;

const putInFront = (queryKey: QueryKey, opinions: OpinionRecord[]) =>
  updateCacheEntry<OpinionPages>(queryKey, (list) => {
    const known = new Set(list.pages.flatMap(({ data }) => data.map(({ sond_id }) => sond_id)));
    const added = opinions.filter(({ sond_id }) => !known.has(sond_id));
    const [first, ...others] = list.pages;
    return { ...list, pages: [{ ...first!, data: [...added, ...first!.data] }, ...others] };
  });

/** As it stands, or as the last run has left it. */
function listOf(feed: MarkedFeed) {
  const queryKey = opinionKeys.list(feed);
  const list = queryClient.getQueryData<OpinionPages>(queryKey);
  return list ?? queryClient.setQueryData<OpinionPages>(queryKey, snapshotOf(feed), { updatedAt: RESTORED_FROM_DISK });
}

/** They stand before page 1, which is asked for next: page 2 would skip those that lie between. */
function beginWith(queryKey: QueryKey, opinions: OpinionRecord[], promoted?: OpinionRecord) {
  void queryClient.cancelQueries({ queryKey }); // a further page of the old list
  const page = { data: opinions.slice(0, MOST_MERGED), nextPage: 1, prevPage: null, promoted };
  queryClient.setQueryData<OpinionPages>(queryKey, { pages: [page], pageParams: [BEFORE_PAGE_ONE] });
}

/** Asks for no page 1 that is on its way: pressed again and again on a slow line, the pill would never bring it. */
const startOver = (queryKey: QueryKey) =>
  void queryClient.invalidateQueries({
    queryKey,
    predicate: ({ state }) => state.fetchStatus === 'idle' || !!state.fetchMeta?.fetchMore,
  });

/** Puts what a poll has found at the top of its feed. */
export function addOpinions(feed: MarkedFeed, { last_opinions, opinions }: LastOpinionsPoll) {
  const queryKey = opinionKeys.list(feed);
  const isTooMany = opinions.length > MOST_MERGED || last_opinions > opinions.length;

  // Page 1 would bring what has come since beneath them.
  if (opinions.length > 0 && isTooMany && !isOutdated(feed)) beginWith(queryKey, opinions, promotedOf(feed));
  else if (listOf(feed) && opinions.length > 0 && !isTooMany) putInFront(queryKey, opinions);
  else return startOver(queryKey);

  setNewestSeen(feed, opinions[0]); // no further: what has come since the poll is counted by the next one
}

export function addOpinionsAgora(ago_id: number, { opinions }: LastOpinionsPoll) {
  const queryKey = opinionKeys.agora(ago_id);
  if (!queryClient.getQueryData(queryKey) || opinions.length === 0) return startOver(queryKey);
  putInFront(queryKey, opinions);
  setNewestSeenInAgora(ago_id, opinions[0]);
}
