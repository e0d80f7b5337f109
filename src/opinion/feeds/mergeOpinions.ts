import type { QueryKey } from '@tanstack/react-query';
import { opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import type { LastOpinionsPoll, OpinionRecord } from '@/core/records/opinions';
import { promotedOf } from './feeds';
import { type MarkedFeed, moveAgoraMark, moveMark } from './lastOpinions';
import { BEFORE_PAGE_ONE, type OpinionPages, snapshotOf } from './snapshots';

const MOST_MERGED = 6;

function putInFront(queryKey: QueryKey, list: OpinionPages, opinions: OpinionRecord[]) {
  const pages = list.pages.map((page, index) => (index === 0 ? { ...page, data: [...opinions, ...page.data] } : page));
  // The rest of the list is no younger for it.
  const updatedAt = queryClient.getQueryState(queryKey)?.dataUpdatedAt ?? 0;
  queryClient.setQueryData(queryKey, { ...list, pages }, { updatedAt });
}

/** They stand before page 1, which is asked for next: page 2 would skip those that lie between. */
function beginWith(queryKey: QueryKey, opinions: OpinionRecord[], promoted?: OpinionRecord) {
  void queryClient.cancelQueries({ queryKey }); // a further page of the old list
  const page = { data: opinions.slice(0, MOST_MERGED), nextPage: 1, prevPage: null, promoted };
  queryClient.setQueryData<OpinionPages>(queryKey, { pages: [page], pageParams: [BEFORE_PAGE_ONE] });
}

/** Puts what a poll has found at the top of its feed. */
export function addOpinions(feed: MarkedFeed, { last_opinions, opinions }: LastOpinionsPoll) {
  const queryKey = opinionKeys.list(feed);
  const list = queryClient.getQueryData<OpinionPages>(queryKey) ?? snapshotOf(feed);
  const isTooMany = opinions.length > MOST_MERGED || last_opinions > opinions.length;

  if (opinions.length > 0 && isTooMany) beginWith(queryKey, opinions, promotedOf(feed));
  else if (opinions.length > 0 && list) putInFront(queryKey, list, opinions);
  else return void queryClient.invalidateQueries({ queryKey });

  moveMark(feed, opinions[0]); // no further: what has come since the poll is counted by the next one
}

export function addOpinionsAgora(ago_id: number, { opinions }: LastOpinionsPoll) {
  const queryKey = opinionKeys.agora(ago_id);
  const list = queryClient.getQueryData<OpinionPages>(queryKey);
  if (!list || opinions.length === 0) return void queryClient.invalidateQueries({ queryKey });
  const known = new Set(list.pages.flatMap(({ data }) => data.map(({ sond_id }) => sond_id)));
  putInFront(
    queryKey,
    list,
    opinions.filter(({ sond_id }) => !known.has(sond_id)),
  );
  moveAgoraMark(ago_id, opinions[0]);
}
