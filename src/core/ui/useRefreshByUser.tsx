import { useEffect, useState } from 'react';
import { RefreshControl } from 'react-native';
import { useTheme } from '../theme/theme';
import { retryPictures } from './Picture';

/** Pull to refresh. `isReloading` shows the spinner for a reload that was not started by pulling. */
export function useRefreshByUser(refetch: () => Promise<unknown>, isReloading = false) {
  const { accent } = useTheme();
  const [isRefetchingByUser, setRefetching] = useState(false);
  const isRefreshing = isRefetchingByUser || isReloading;
  useEffect(() => {
    if (isRefreshing) retryPictures();
  }, [isRefreshing]);
  const refetchByUser = () => {
    setRefetching(true);
    return refetch().finally(() => setRefetching(false));
  };
  const refreshControl = (
    <RefreshControl
      refreshing={isRefreshing}
      onRefresh={() => void refetchByUser()}
      tintColor={accent}
      colors={[accent]}
    />
  );
  return { isRefetchingByUser, refetchByUser, refreshControl };
}
