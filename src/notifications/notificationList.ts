import { type InfiniteData, infiniteQueryOptions } from '@tanstack/react-query';
import { pagingOptions } from '@/core/api/pages';
import { notificationKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { updateCacheEntry } from '@/core/cache/rewriteRecords';
import type { NotificationRecord } from '@/core/records/notifications';
import type { PageResult } from '@/core/records/page';
import { loadNotificationPage } from './api';

export type NotificationPages = InfiniteData<PageResult<NotificationRecord>, number>;

/** The newest first. What arrives is put on top by whoever hears of it, so that nobody has to load it again. */
export const notificationsQuery = infiniteQueryOptions({
  queryKey: notificationKeys.list,
  queryFn: ({ pageParam, signal }) => loadNotificationPage(pageParam, signal),
  ...pagingOptions,
  staleTime: Infinity,
});

const { queryKey } = notificationsQuery;

const rowsIn = (list?: NotificationPages) => list?.pages.flatMap(({ data }) => data) ?? [];

export const knownNotifications = (): NotificationRecord[] => rowsIn(queryClient.getQueryData(queryKey));

/** Ids grow with time. */
export function newerThan(rows: NotificationRecord[], known: NotificationRecord[]) {
  const newest = Math.max(0, ...known.map(({ notif_id }) => notif_id));
  return rows.filter(({ notif_id }) => notif_id > newest);
}

/** Pages shift with each arrival, which repeats rows and leaves none out. */
export function addNewest(latest: NotificationRecord[]): void {
  const told = new Map(latest.map((row) => [row.notif_id, row]));
  updateCacheEntry(queryKey, (list) => {
    const arrivals = newerThan([...told.values()], rowsIn(list)).sort((a, b) => b.notif_id - a.notif_id);
    const pages = list.pages.map((page) => ({ ...page, data: page.data.map((row) => told.get(row.notif_id) ?? row) }));
    const [first, ...others] = pages;
    return { ...list, pages: [{ ...first!, data: [...arrivals, ...first!.data] }, ...others] };
  });
}

/** Where more than a page has come at once, some are missing between it and the rows known: the list begins anew. */
export function takeFirstPage(page: PageResult<NotificationRecord>): void {
  const latest = new Set(page.data.map(({ notif_id }) => notif_id));
  if (knownNotifications().some(({ notif_id }) => latest.has(notif_id))) return addNewest(page.data);
  void queryClient.cancelQueries({ queryKey }); // a further page of the old list
  queryClient.setQueryData(queryKey, { pages: [page], pageParams: [1] });
}
