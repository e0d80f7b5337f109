import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { NotificationRecord } from '@/core/records/notifications';
import { onSessionEnded } from '@/core/session/sessionLife';
import { loadedNotifications } from './notificationList';
import { requestKindOf } from './wording';

// If a user sends a request, withdraws it and sends it again, there is one open request but two notifications.
// Answering one of them settles both.

/** For each request, the newest `notif_id` when it was answered. A later notification is a new request. */
const answered = createStore<Record<string, number>>(() => ({}));
onSessionEnded(() => answered.setState({}, true)); // `true` replaces the state instead of merging

const keyOf = (notification: NotificationRecord) =>
  `${requestKindOf(notification)} ${notification.notif_from} ${notification.notif_agoid || 0}`;

const hasAnswer = (answeredIds: Record<string, number>, notification: NotificationRecord) =>
  notification.notif_id <= (answeredIds[keyOf(notification)] ?? 0);

export const isAnswered = (notification: NotificationRecord) => hasAnswer(answered.getState(), notification);

export const useIsAnswered = (notification: NotificationRecord) =>
  useStore(answered, (answeredIds) => hasAnswer(answeredIds, notification));

/** Hides the buttons of all notifications of the same request. `duplicates`: its other loaded notifications. */
export function showAsAnswered(notification: NotificationRecord) {
  const key = keyOf(notification);
  const before = answered.getState()[key] ?? 0;
  const loaded = loadedNotifications();
  const newestId = Math.max(notification.notif_id, ...loaded.map(({ notif_id }) => notif_id));
  answered.setState({ [key]: newestId });
  return {
    duplicates: loaded.filter((other) => other.notif_id !== notification.notif_id && keyOf(other) === key),
    undo: () => answered.setState({ [key]: before }),
  };
}
