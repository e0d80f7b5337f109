import type { QueryClient, QueryKey } from '@tanstack/react-query';
import { opinionKeys, opinionScheduleKeys, profileKeys } from '../cache/keys';
import { patchIn, removeFrom, renew } from '../cache/patchers';
import type { CommentRecord, OpinionRecord } from '../records/opinions';

type OpinionChanged = { opinion: OpinionRecord };
type CommentChanged = { comment: CommentRecord };

/** A feed and the row that stands above it. */
const feed = (name: string): QueryKey[] => [
  opinionKeys.list(name),
  opinionKeys.sponsoredOpinions(name),
  opinionKeys.boostedOpinions(name),
];

export function updateListFrom(cache: QueryClient, listName: string, { opinion }: OpinionChanged): void {
  patchIn(cache, feed(listName), 'sond_id', opinion.sond_id, renew(opinion));
}

export function updateListFromProfile(cache: QueryClient, user_id: number, { opinion }: OpinionChanged): void {
  patchIn(cache, [profileKeys.opinionProfile(user_id)], 'sond_id', opinion.sond_id, renew(opinion));
}

export function updateCommentListFrom(
  cache: QueryClient,
  listName: string,
  sond_id: number,
  { comment }: CommentChanged,
): void {
  patchIn(cache, feed(listName), 'sond_id', sond_id, renew({ last_comment: comment }));
}

export function updateCommentFromViewOpinion(cache: QueryClient, sond_id: number, { comment }: CommentChanged): void {
  patchIn(cache, [opinionKeys.comments(sond_id)], 'com_id', comment.com_id, renew(comment));
}

export function deleteOpinionListFrom(cache: QueryClient, listName: string, sond_id: number): void {
  removeFrom(cache, feed(listName), sond_id, opinionKeys.lists());
}

export function deleteOpinionListFromProfile(cache: QueryClient, user_id: number, sond_id: number): void {
  const key = profileKeys.opinionProfile(user_id);
  removeFrom(cache, [key], sond_id, key);
}

export function deleteOpinionScheduleListFrom(cache: QueryClient, sond_id: number): void {
  const key = opinionScheduleKeys.opinionSchedule;
  removeFrom(cache, [key], sond_id, key);
}
