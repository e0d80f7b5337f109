import { call } from '@/core/api/call';
import { isId, isUser, requireValid, validRows } from '@/core/api/checks';
import { loadPage } from '@/core/api/pages';
import { parseNumber } from '@/core/format/numbers';
import type { NotificationRecord } from '@/core/records/notifications';
import type { Answer } from '@/core/records/page';

/** A notification without a sender, for example from a deleted account, can't be shown. */
export const isNotification = ({ notif_id, user_from }: NotificationRecord) => isId(notif_id) && isUser(user_from);

/** The server includes the whole opinion with its comments. Most of it is removed here to save memory. */
function withShortOpinion(notification: NotificationRecord): NotificationRecord {
  if (!notification.opinion) return notification;
  const { sond_id, sond_user, sond_type, sond_caption, sond_picture, sond_thumbnail } = notification.opinion;
  return { ...notification, opinion: { sond_id, sond_user, sond_type, sond_caption, sond_picture, sond_thumbnail } };
}

/** The number of notifications that the app has not confirmed yet, by `confirm-notifications`. */
export async function fetchNotifUnreadNumber(signal: AbortSignal) {
  const { notifications } = await call<Answer<{ notifications: number | string }>>('api/unread_notifs_count', {
    signal,
  });
  return requireValid(parseNumber(notifications), Number.isInteger);
}

/** The notifications that are not confirmed yet, oldest first. */
export async function fetchNotificationUnread(signal: AbortSignal) {
  const answer = await call<Answer<{ notifications: NotificationRecord[] }>>('api/unread_notifs', { signal });
  return validRows(answer.notifications, isNotification).map(withShortOpinion);
}

export async function loadNotificationPage(page: number, signal: AbortSignal, isValid = isNotification) {
  const loaded = await loadPage('api/paginated_notifs', 'notifications', page, { signal, isValid });
  return { ...loaded, data: loaded.data.map(withShortOpinion) };
}
