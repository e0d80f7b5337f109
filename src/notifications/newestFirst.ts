import type { NotificationRecord } from '@/core/records/notifications';

/** Each once: pages shift whenever a notification arrives. */
export function newestFirst(notifications: NotificationRecord[]): NotificationRecord[] {
  const byId = new Map(notifications.map((notification) => [notification.notif_id, notification]));
  return [...byId.values()].sort((a, b) => b.notif_id - a.notif_id);
}
