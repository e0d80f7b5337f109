import { call } from '@/core/api/call';
import { requireValid, isId, isUser, validRows } from '@/core/api/checks';
import { loadPage } from '@/core/api/pages';
import { parseNumber } from '@/core/format/numbers';
import type { NotificationRecord } from '@/core/records/notifications';
import type { Answer } from '@/core/records/page';

/** One without a sender, such as that of a deleted account, has nothing to show. */
export const isNotification = ({ notif_id, user_from }: NotificationRecord) => isId(notif_id) && isUser(user_from);

/** The back end adds the whole opinion with its comments, nine tenths of the list: it would lie in memory unread. */
function withoutRest(notification: NotificationRecord): NotificationRecord {
  if (!notification.opinion) return notification;
  const { sond_id, sond_user, sond_type, sond_caption, sond_picture, sond_thumbnail } = notification.opinion;
  return { ...notification, opinion: { sond_id, sond_user, sond_type, sond_caption, sond_picture, sond_thumbnail } };
}

/** How many are not confirmed yet. */
export async function fetchNotifUnreadNumber(signal: AbortSignal) {
  const { notifications } = await call<Answer<{ notifications: number | string }>>('api/unread_notifs_count', {
    signal,
  });
  return requireValid(parseNumber(notifications), Number.isInteger);
}

/** Those that are not confirmed yet, oldest first. */
export async function fetchNotificationUnread(signal: AbortSignal) {
  const answer = await call<Answer<{ notifications: NotificationRecord[] }>>('api/unread_notifs', { signal });
  return validRows(answer.notifications, isNotification).map(withoutRest);
}

export async function loadNotificationPage(page: number, signal: AbortSignal, isValid = isNotification) {
  const loaded = await loadPage('api/paginated_notifs', 'notifications', page, { signal, isValid });
  return { ...loaded, data: loaded.data.map(withoutRest) };
}
