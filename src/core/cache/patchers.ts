import { type QueryClient, replaceEqualDeep } from '@tanstack/react-query';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { bookmarkKeys } from './keys';
import { type Fields, type RecordMatcher, rewriteEverywhere, rewriteRecords } from './rewriteRecords';

/**
 * A thinner answer takes nothing away: what it lacks stays, the author too. A shared opinion keeps its own state. What is
 * told as it was stays the same object: a like draws no poll again.
 */
export const renew = (answer: Fields) => (copy: Fields) => {
  const row = { ...copy, ...answer };
  if (copy.user) row.user ??= copy.user;
  if (copy.shared_opinion_data) row.shared_opinion_data = copy.shared_opinion_data;
  return replaceEqualDeep(copy, row);
};

/** Puts these fields into every record that is meant, wherever it stands. */
export const patchWhere = (isMeant: RecordMatcher, news: Fields) => rewriteEverywhere(isMeant, renew(news));

/**
 * Puts fields of an opinion into every list, as after a new comment. Give those that the call has changed: the rest of
 * its answer may be older than a reaction made meanwhile. A whole answer keeps its turn in `changeOpinion`.
 */
export function patchOpinion(opinion: Partial<OpinionRecord> & Pick<OpinionRecord, 'sond_id'>): void {
  patchWhere(({ sond_id }) => sond_id === opinion.sond_id, opinion);
}

export function patchComment(comment: Partial<CommentRecord> & Pick<CommentRecord, 'com_id'>): void {
  patchWhere(({ com_id }) => com_id === comment.com_id, comment);
}

/** A record can stand in another that carries the same: an opinion, the comment on it, the answer to that. */
const DEPTH = 3;

/** The news of those fields that a copy has; the same object where there are none. */
export function withChangedFields(copy: Fields, news: Fields): Fields {
  const changed = Object.entries(news).filter(([field, value]) => field in copy && copy[field] !== value);
  return changed.length > 0 ? { ...copy, ...Object.fromEntries(changed) } : copy;
}

/** People and agoras stand in rows of their own, and beside what was published. `renew` gives others back as they are. */
export function patchEverywhere(beside: 'user' | 'agora', renew: (copy: Fields) => Fields): void {
  const rewrite = (record: Fields) => {
    const named = record[beside] as Fields | null | undefined;
    return renew(named ? withChangedFields(record, { [beside]: renew(named) }) : record);
  };
  const isMeant = (record: Fields) => rewrite(record) !== record;
  for (let depth = 0; depth < DEPTH; depth++) rewriteEverywhere(isMeant, rewrite);
}

/** Gone at once; the reload that follows brings what the back end has in its place. */
export function deleteOpinionListFromBookmark(cache: QueryClient, user_id: number, sond_id: number): void {
  const queryKey = bookmarkKeys.bookmarks(user_id);
  const list = cache.getQueryCache().find({ queryKey });
  const isMeant = (record: Fields) => record.sond_id === sond_id;
  if (list && rewriteRecords(list, isMeant, () => null)) void cache.refetchQueries({ queryKey });
}
