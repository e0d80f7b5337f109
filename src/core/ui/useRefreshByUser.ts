import { useState } from 'react';

/** For pull-to-refresh: its spinner shows for what the user asked for, not for every load. */
export function useRefreshByUser(refetch: () => Promise<unknown>) {
  const [isRefetchingByUser, setRefetching] = useState(false);
  const refetchByUser = () => {
    setRefetching(true);
    return refetch().finally(() => setRefetching(false));
  };
  return { isRefetchingByUser, refetchByUser };
}
