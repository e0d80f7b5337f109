import type { Query, QueryKey } from '@tanstack/react-query';
import { isGoneOrForbidden } from '../api/ApiFailure';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { bookmarkKeys, opinionKeys, profileKeys } from './keys';
import { patchOpinion } from './patchers';
import { queryClient } from './queryClient';
import { type Fields, type Rewrite, rewriteEverywhere, rewriteRecords, rewriteSnapshots } from './rewriteRecords';

const withoutSource: Rewrite = (reshare) => ({
  ...reshare,
  shared_opinion_data: null,
  can_user_view_shared_opinion: 0,
});

const asItIs: Rewrite = (reshare) => reshare;

/** Takes opinions out of every list. The entries under `reloaded` keep them until the back end has answered. */
function takeOut(
  field: 'sond_id' | 'sond_user',
  value: number,
  ofReshare: Rewrite,
  reloaded: QueryKey[],
  predicate?: (query: Query) => boolean,
) {
  const isOut = (record: Fields | null) => record?.[field] === value;
  const isMeant = (record: Fields) => isOut(record) || isOut(record.shared_opinion_data as Fields | null);
  const rewrite: Rewrite = (record) => (isOut(record) ? null : ofReshare(record));

  const cache = queryClient.getQueryCache();
  const spared = reloaded.flatMap((queryKey) => cache.findAll({ queryKey }));
  for (const query of cache.getAll()) if (!spared.includes(query)) rewriteRecords(query, isMeant, rewrite);
  rewriteSnapshots(isMeant, rewrite);
  for (const queryKey of reloaded) void queryClient.invalidateQueries({ queryKey, predicate });
}

/** What is loading, or has failed by it, hears from the back end by itself: it may be what has told us. */
const hasNotHeard = ({ state }: Query) => state.fetchStatus === 'idle' && !isGoneOrForbidden(state.error);

/** Its re-shares stay, without their source. An open detail hears from the back end that it is gone. */
export function removeDeletedOpinion(sond_id: number): void {
  const shown = [opinionKeys.detail(sond_id), opinionKeys.edited(sond_id)];
  queryClient.removeQueries({ queryKey: shown[0], type: 'inactive', fetchStatus: 'idle' });
  takeOut('sond_id', sond_id, withoutSource, shown, hasNotHeard);
}

/** It stays inside re-shares, among the favourites and on its author's profile, where it can be shown again. */
export function removeHiddenOpinion({ sond_id, sond_user }: Pick<OpinionRecord, 'sond_id' | 'sond_user'>): void {
  patchOpinion({ sond_id, user_sond_muted: 1 });
  takeOut('sond_id', sond_id, asItIs, [
    opinionKeys.detail(sond_id),
    bookmarkKeys.all,
    profileKeys.opinionProfile(sond_user),
  ]);
}

/** Of whoever was muted or blocked. The back end tells which of them are left where that user's own are shown. */
export function removeOpinionsOf(user_id: number, isBlocked: boolean): void {
  takeOut('sond_user', user_id, isBlocked ? withoutSource : asItIs, [
    opinionKeys.details(),
    bookmarkKeys.all,
    profileKeys.opinionProfile(user_id),
  ]);
}

/** Takes a comment out wherever it stands; the comment that it answered has a reply less. */
export function removeDeletedComment({ com_id, com_parent }: CommentRecord) {
  const isMeant = (record: Fields) => 'com_sond' in record && [com_id, com_parent].includes(record.com_id as number);
  function rewrite(record: Fields) {
    if (record.com_id === com_id) return null;
    const { subcomments, subcomments_count } = record as CommentRecord;
    if (!subcomments?.some((reply) => reply?.com_id === com_id)) return record;
    return {
      ...record,
      subcomments: subcomments.filter((reply) => reply?.com_id !== com_id),
      subcomments_count: Math.max(0, subcomments_count - 1),
    };
  }
  rewriteEverywhere(isMeant, rewrite);
}
