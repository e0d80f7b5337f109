import type { QueryKey } from '@tanstack/react-query';
import type { OpinionRecord } from '../records/opinions';
import { bookmarkKeys, opinionKeys, profileKeys } from './keys';
import { updateOpinion } from './patchers';
import { queryClient } from './queryClient';
import { type Fields, type Rewrite, rewriteRecords, rewriteSharedLists, rewriteSnapshots } from './rewriteRecords';

/** Takes an opinion out of every list. The entries under `reloaded` keep it until the back end has answered. */
function takeOut(sond_id: number, ofReshare: Rewrite, reloaded: QueryKey[]) {
  const isMeant = (record: Fields) =>
    record.sond_id === sond_id || (record.shared_opinion_data as Fields | null)?.sond_id === sond_id;
  const rewrite: Rewrite = (record) => (record.sond_id === sond_id ? null : ofReshare(record));

  const cache = queryClient.getQueryCache();
  const spared = reloaded.flatMap((queryKey) => cache.findAll({ queryKey }));
  for (const query of cache.getAll()) if (!spared.includes(query)) rewriteRecords(query, isMeant, rewrite);
  rewriteSharedLists(isMeant, rewrite);
  rewriteSnapshots(isMeant, rewrite);
  for (const queryKey of reloaded) void queryClient.invalidateQueries({ queryKey });
}

/** Its re-shares stay, without their source. An open detail hears from the back end that it is gone. */
export function removeDeletedOpinion(sond_id: number): void {
  queryClient.removeQueries({ queryKey: opinionKeys.detail(sond_id), type: 'inactive' });
  takeOut(sond_id, (reshare) => ({ ...reshare, shared_opinion_data: null, can_user_view_shared_opinion: 0 }), [
    opinionKeys.detail(sond_id),
    opinionKeys.edited(sond_id),
  ]);
}

/** It stays inside re-shares, among the favourites and on its author's profile, where it can be shown again. */
export function removeHiddenOpinion({ sond_id, sond_user }: Pick<OpinionRecord, 'sond_id' | 'sond_user'>): void {
  updateOpinion({ sond_id, user_sond_muted: 1 });
  takeOut(sond_id, (reshare) => reshare, [
    opinionKeys.detail(sond_id),
    bookmarkKeys.all,
    profileKeys.opinionProfile(sond_user),
  ]);
}
