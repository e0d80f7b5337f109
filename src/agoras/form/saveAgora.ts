import { agoraKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { type AgoraFields, type AgoraView, editAgora } from '../api';
import { outdateAgora } from '../queries';

/** Shown at once by the open screen of the agora. Whatever came of it, the lists and the record are loaded again. */
export async function saveAgora(ago_id: number, fields: AgoraFields): Promise<void> {
  try {
    await editAgora(ago_id, fields);
    await queryClient.cancelQueries({ queryKey: agoraKeys.detail(ago_id) });
    queryClient.setQueryData<AgoraView>(
      agoraKeys.detail(ago_id),
      (view) => view && { ...view, agora: { ...view.agora, ...fields, ago_private: fields.ago_private ? 1 : 0 } },
    );
  } finally {
    outdateAgora(ago_id);
  }
}
