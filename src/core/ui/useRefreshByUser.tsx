import { useState } from 'react';
import { RefreshControl } from 'react-native';
import { useTheme } from '../theme/theme';

/** For pull-to-refresh: its spinner shows for what the user asked for, not for every load. */
export function useRefreshByUser(refetch: () => Promise<unknown>, isReloading = false) {
  const { accent } = useTheme();
  const [isRefetchingByUser, setRefetching] = useState(false);
  const refetchByUser = () => {
    setRefetching(true);
    return refetch().finally(() => setRefetching(false));
  };
  const refreshControl = (
    <RefreshControl
      refreshing={isRefetchingByUser || isReloading}
      onRefresh={() => void refetchByUser()}
      tintColor={accent}
      colors={[accent]}
    />
  );
  return { isRefetchingByUser, refetchByUser, refreshControl };
}
