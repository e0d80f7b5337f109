import { call } from '@/core/api/call';
import { isId } from '@/core/api/checks';
import { retry } from '@/core/api/retry';
import { opinionQuery } from '@/core/cache/opinionQuery';
import { queryClient } from '@/core/cache/queryClient';
import type { NotificationRecord } from '@/core/records/notifications';
import { appStore } from '@/core/store/appStore';
import { fetchNotifUnreadNumber, isNotification, loadNotificationPage } from '@/notifications/api';
import { knownNotifications, newerThan, takeFirstPage } from '@/notifications/notificationList';
import { runEvery } from './timers';

/**
 * Those of the first page that came after the ones known. A page of nothing but new ones says that more lie behind it,
 * and then the back end's own count holds.
 */
export function countNew(page: NotificationRecord[], known: NotificationRecord[], unconfirmed: number) {
  if (known.length === 0) return unconfirmed;
  const newer = newerThan(page, known).length;
  return newer === page.length ? Math.max(newer, unconfirmed) : newer;
}

/** Opinions that somebody has just done something to, one after the other: what is on screen goes first. */
async function prefetchOpinions(notifications: NotificationRecord[], signal: AbortSignal) {
  for (const sond_id of new Set(notifications.map(({ notif_opid }) => notif_opid))) {
    if (signal.aborted) return;
    if (!sond_id) continue;
    await queryClient.prefetchQuery(opinionQuery(sond_id));
  }
}

/** The back end then stops counting those that were loaded. */
const updateNotification = (signal: AbortSignal) =>
  retry(() => call('api/confirm-notifications', { method: 'POST', body: {}, signal, withoutSuccessFlag: true }), {
    signal,
  });

/**
 * Keeps the latest notifications and the badge of the bell. The first load fills the list alone: the badge counts what
 * comes in from then on. Each round is a count, a load and a confirmation, and only one runs at a time.
 */
export function followNotifications(signal: AbortSignal) {
  let isRunning = false;
  /** The last page that was confirmed. */
  let confirmed: NotificationRecord[] = [];
  /** Unconfirmed ones behind that page. They stay so until somebody pages to them: no reason to load it again. */
  let unreached = 0;

  async function fetchNotifications(unconfirmed?: number) {
    // The back end counts and confirms those that can't be shown too.
    const answer = await retry(() => loadNotificationPage(1, signal, ({ notif_id }) => isId(notif_id)), { signal });
    const delivered = answer.data;
    const page = delivered.filter(isNotification);
    const known = knownNotifications();
    const fresh = unconfirmed === undefined ? 0 : countNew(page, known, unconfirmed);
    if (fresh > 0) appStore.setState((badges) => ({ number_notifications: badges.number_notifications + fresh }));
    takeFirstPage({ ...answer, data: page });
    void prefetchOpinions(newerThan(page, known), signal);
    await updateNotification(signal);
    // Not all of the page that were unconfirmed are fresh: the list may have taken some before.
    unreached = Math.max(0, (unconfirmed ?? 0) - newerThan(delivered, confirmed).length);
    confirmed = delivered;
  }

  async function round(work: () => Promise<void>) {
    if (isRunning) return;
    isRunning = true;
    await work().catch(() => {}); // the next round asks again
    isRunning = false;
  }

  async function check() {
    const unconfirmed = await fetchNotifUnreadNumber(signal);
    if (unconfirmed === 0) unreached = 0;
    else if (unconfirmed !== unreached) await fetchNotifications(unconfirmed);
  }

  void round(fetchNotifications);
  runEvery(10_000, () => round(check), signal);
}
