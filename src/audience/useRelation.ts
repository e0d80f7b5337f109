import { useQuery } from '@tanstack/react-query';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { useSession } from '@/core/session/session';
import { loadRelation, relationKey } from './loadRelations';
import type { UserWithSomeRelations } from './relationState';

/**
 * The relation between the viewer and another user. While `isUpToDate` is false, it is being reloaded or the load has
 * failed: then show no button that toggles it.
 */
export function useRelation(user_id: number): {
  relation: UserWithSomeRelations | undefined;
  isUpToDate: boolean;
  /** To compare with a list, which may have newer relations. */
  loadedAt: number;
} {
  const isViewer = useSession((state) => state.user.user_id === user_id);
  const { data, dataUpdatedAt, isFetching, isError } = useQuery({
    queryKey: relationKey(user_id),
    queryFn: ({ signal }) => loadRelation(user_id, { signal }),
    enabled: !isViewer,
    staleTime: 60_000,
    retry: false,
  });
  return {
    relation: useOptimisticRecord(data, 'user_id'),
    isUpToDate: !isFetching && !isError,
    loadedAt: dataUpdatedAt,
  };
}
