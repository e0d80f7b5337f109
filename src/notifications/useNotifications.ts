import { useIsFocused } from '@react-navigation/native';
import { useInfiniteQuery, useQuery } from '@tanstack/react-query';
import { useEffect, useId, useState } from 'react';
import { fromPageOne } from '@/core/api/pages';
import { appStore, useAppStore } from '@/core/store/appStore';
import { useBlocked } from '@/header/ownAudience';
import { fetchNotificationUnread, fetchNotifUnreadNumber, loadNotificationPage } from './api';
import { newestFirst } from './newestFirst';

const EVERY_MS = 5000;

/** Puts what has just come on top of the shared list: so the bell does not count it once more. */
async function takeArrivals(signal: AbortSignal) {
  if ((await fetchNotifUnreadNumber(signal)) === 0) return;
  const unread = await fetchNotificationUnread(signal);
  const { notifications: known, dispatchNotifications } = appStore.getState();
  const isKnown = new Set(known.map(({ notif_id }) => notif_id));
  const arrivals = newestFirst(unread).filter(({ notif_id }) => !isKnown.has(notif_id));
  if (arrivals.length > 0) dispatchNotifications({ type: 'UPDATE_NOTIFICATIONS', payload: arrivals });
}

/** Looks for new ones oftener than the app does by itself, while they are seen: otherwise the bell has to count them. */
function useArrivals() {
  const isInView = useIsFocused();
  useQuery({
    queryKey: ['notifications', 'arrivals'],
    queryFn: ({ signal }) => takeArrivals(signal).then(() => null),
    enabled: isInView,
    initialData: null,
    staleTime: EVERY_MS,
    refetchInterval: EVERY_MS,
    gcTime: 0,
    notifyOnChangeProps: [],
  });
}

/**
 * The app keeps a page of the latest ones loaded. What an arrival pushes off it stays on the screen, unless more than a
 * page has come at once: some would be missing between the two, so the list begins anew.
 */
function useLatestNotifications() {
  const page = useAppStore((state) => state.notifications);
  const [seen, setSeen] = useState({ page, latest: page, gaps: 0 });
  if (seen.page === page) return seen;
  const latest = newestFirst([...seen.latest, ...page]);
  const isGap = seen.latest.length > 0 && latest.length === seen.latest.length + page.length;
  const now = isGap ? { page, latest: page, gaps: seen.gaps + 1 } : { ...seen, page, latest };
  setSeen(now);
  return now;
}

/** The latest notifications, and behind them the older pages that the screen asks for. */
export function useNotifications() {
  useArrivals();
  const { latest, gaps } = useLatestNotifications();
  const blocked = useBlocked();
  // Without the latest ones nobody knows yet whether there are any.
  const [firstPage] = useState(latest.length > 0 ? 2 : 1);
  // Pages shift with each arrival: they fit only behind the rows that this screen had when it loaded them.
  const screen = useId();
  const { data, error, isFetching, hasNextPage, fetchNextPage, refetch } = useInfiniteQuery({
    queryKey: ['notifications', 'older', screen, gaps],
    queryFn: ({ pageParam, signal }) => loadNotificationPage(pageParam, signal),
    ...fromPageOne,
    initialPageParam: firstPage,
    staleTime: Infinity,
    gcTime: 0,
  });

  const pages = data?.pages ?? [];
  const upTo = (page: number) =>
    newestFirst(latest.concat(...pages.slice(0, page).map((older) => older.data))).filter(
      ({ notif_from }) => !blocked.includes(notif_from),
    );
  const notifications = upTo(pages.length);

  const loadMoreNotifications = () => {
    if (isFetching) return;
    if (!data) void refetch();
    else if (hasNextPage) void fetchNextPage();
  };

  // A list asks for more when it has grown, and a page of which nothing is new has not made it grow.
  const isStuck = hasNextPage && !error && notifications.length === upTo(pages.length - 1).length;
  useEffect(() => {
    if (isStuck) void fetchNextPage();
  }, [isStuck, pages.length, fetchNextPage]);

  return { notifications, loadMoreNotifications, hasMore: !data || hasNextPage, failure: isFetching ? null : error };
}
