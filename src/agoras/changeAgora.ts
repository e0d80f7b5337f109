import { createOptimisticUpdater } from '@/core/cache/optimisticUpdater';
import { type AgoraDetail, fetchAgora } from './api';

/** Changes an agora optimistically, like `changeOpinion`. Callers may only know the id. */
export const changeAgora = createOptimisticUpdater<Pick<AgoraDetail, 'ago_id'> & Partial<AgoraDetail>>({
  idField: 'ago_id',
  matches: (record) => !('opinions' in record), // the poll for new opinions also has an `ago_id`
  load: ({ ago_id }) => fetchAgora(ago_id),
});
