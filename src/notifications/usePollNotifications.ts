import { useIsFocused } from '@react-navigation/native';
import { useQuery } from '@tanstack/react-query';
import { notificationKeys } from '@/core/cache/keys';
import { fetchNotificationUnread, fetchNotifUnreadNumber } from './api';
import { addNewest } from './notificationList';

const POLL_MS = 5000;

/** Polls for new notifications while the list is visible, more often than the bell's badge does. */
export function usePollNotifications() {
  const isInView = useIsFocused();
  useQuery({
    queryKey: notificationKeys.arrivals,
    async queryFn({ signal }) {
      if ((await fetchNotifUnreadNumber(signal)) > 0) addNewest(await fetchNotificationUnread(signal));
      return null;
    },
    enabled: isInView,
    initialData: null,
    staleTime: POLL_MS,
    refetchInterval: POLL_MS,
    gcTime: 0,
    notifyOnChangeProps: [], // the list shows the result
  });
}
