import { useQuery } from '@tanstack/react-query';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { useSession } from '@/core/session/session';
import type { UserWithSomeRelations } from './relationState';
import { loadRelation, relationKey } from './loadRelations';

/**
 * How the viewer stands to a user, as far as known; never of oneself. While it is asked for again, or when that has
 * failed, offer nothing that would turn it over.
 */
export function useRelation(user_id: number): {
  relation: UserWithSomeRelations | undefined;
  isCertain: boolean;
  toldAt: number;
} {
  const isViewer = useSession((state) => state.user.user_id === user_id);
  const { data, dataUpdatedAt, isFetching, isError } = useQuery({
    queryKey: relationKey(user_id),
    queryFn: ({ signal }) => loadRelation(user_id, { signal }),
    enabled: !isViewer,
    staleTime: 60_000,
    retry: false,
  });
  return { relation: useOptimisticRecord(data, 'user_id'), isCertain: !isFetching && !isError, toldAt: dataUpdatedAt };
}
