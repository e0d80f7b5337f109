import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { opinionKeys, opinionScheduleKeys, profileKeys } from '../cache/keys';
import { mergeAnswer } from '../cache/patchers';
import { type Rewrite, rewriteRecords } from '../cache/rewriteRecords';
import type { CommentRecord, OpinionRecord } from '../records/opinions';

/** Changes a record in these lists. Returns false if none of them is cached and contains the record. */
function patchIn(
  cache: QueryClient,
  keys: QueryKey[],
  field: 'sond_id' | 'com_id',
  id: number,
  rewrite: Rewrite,
): boolean {
  const queries = keys.map((queryKey) => cache.getQueryCache().find({ queryKey })).filter((query) => !!query);
  return queries.map((query) => rewriteRecords(query, (record) => record[field] === id, rewrite)).includes(true);
}

/** Removes an opinion from these lists, and then reloads them. */
function removeFrom(cache: QueryClient, keys: QueryKey[], sond_id: number, reloaded: QueryKey): void {
  if (patchIn(cache, keys, 'sond_id', sond_id, () => null)) void cache.refetchQueries({ queryKey: reloaded });
}

type OpinionChanged = { opinion: OpinionRecord };
type CommentChanged = { comment: CommentRecord };

/** The lists of a feed: its opinions, and the sponsored and boosted ones shown above them. */
const listsOfFeed = (name: string): QueryKey[] => [
  opinionKeys.list(name),
  opinionKeys.sponsoredOpinions(name),
  opinionKeys.boostedOpinions(name),
];

export function updateListFrom(cache: QueryClient, listName: string, { opinion }: OpinionChanged): void {
  patchIn(cache, listsOfFeed(listName), 'sond_id', opinion.sond_id, mergeAnswer(opinion));
}

export function updateListFromProfile(cache: QueryClient, user_id: number, { opinion }: OpinionChanged): void {
  patchIn(cache, [profileKeys.opinionProfile(user_id)], 'sond_id', opinion.sond_id, mergeAnswer(opinion));
}

export function updateCommentListFrom(
  cache: QueryClient,
  listName: string,
  sond_id: number,
  { comment }: CommentChanged,
): void {
  patchIn(cache, listsOfFeed(listName), 'sond_id', sond_id, mergeAnswer({ last_comment: comment }));
}

export function updateCommentFromViewOpinion(cache: QueryClient, sond_id: number, { comment }: CommentChanged): void {
  patchIn(cache, [opinionKeys.comments(sond_id)], 'com_id', comment.com_id, mergeAnswer(comment));
}

export function deleteOpinionListFrom(cache: QueryClient, listName: string, sond_id: number): void {
  removeFrom(cache, listsOfFeed(listName), sond_id, opinionKeys.lists());
}

export function deleteOpinionListFromProfile(cache: QueryClient, user_id: number, sond_id: number): void {
  const key = profileKeys.opinionProfile(user_id);
  removeFrom(cache, [key], sond_id, key);
}

export function deleteOpinionScheduleListFrom(cache: QueryClient, sond_id: number): void {
  const key = opinionScheduleKeys.opinionSchedule;
  removeFrom(cache, [key], sond_id, key);
}
