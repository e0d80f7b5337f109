import { agoraKeys, opinionKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';

/** Reloads an agora, its members and its opinions. */
export const reloadAgora = (ago_id: number) =>
  Promise.all(
    [agoraKeys.detail(ago_id), agoraKeys.people(ago_id), opinionKeys.agora(ago_id)].map((queryKey) =>
      queryClient.invalidateQueries({ queryKey }),
    ),
  );
