import { agoraKeys } from '@/core/cache/keys';
import { patchNamed, withNews } from '@/core/cache/patchers';
import { queryClient } from '@/core/cache/queryClient';
import { type AgoraFields, editAgora } from '../api';
import { outdateAgora } from '../queries';

/** Shown at once wherever the agora is named. Whatever came of it, the lists and the record are loaded again. */
export async function saveAgora(ago_id: number, fields: AgoraFields): Promise<void> {
  try {
    await editAgora(ago_id, fields);
    await queryClient.cancelQueries({ queryKey: agoraKeys.detail(ago_id) });
    const news = { ...fields, ago_private: fields.ago_private ? 1 : 0 };
    patchNamed('agora', (copy) => (copy.ago_id === ago_id ? withNews(copy, news) : copy));
  } finally {
    outdateAgora(ago_id);
  }
}
