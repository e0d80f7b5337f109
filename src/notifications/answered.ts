import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import type { NotificationRecord } from '@/core/records/notifications';
import { onSessionEnded } from '@/core/session/sessionLife';
import { knownNotifications } from './notificationList';
import { requestKindOf } from './wording';

// Somebody who asks, withdraws and asks again has one request, and two notifications that show it.

/** For each request, the newest `notif_id` that its answer covers: a later notification asks anew. */
const answered = createStore<Record<string, number>>(() => ({}));
onSessionEnded(() => answered.setState({}, true));

const keyOf = (notification: NotificationRecord) =>
  `${requestKindOf(notification)} ${notification.notif_from} ${notification.notif_agoid || 0}`;

const isCovered = (notification: NotificationRecord, marks: Record<string, number>) =>
  notification.notif_id <= (marks[keyOf(notification)] ?? 0);

export const isAnswered = (notification: NotificationRecord) => isCovered(notification, answered.getState());

export const useIsAnswered = (notification: NotificationRecord) =>
  useStore(answered, (marks) => isCovered(notification, marks));

/** Takes the buttons off every notification of that request. `twins` are the others among those loaded. */
export function showAsAnswered(notification: NotificationRecord) {
  const key = keyOf(notification);
  const before = answered.getState()[key] ?? 0;
  const latest = knownNotifications();
  answered.setState({ [key]: Math.max(notification.notif_id, ...latest.map(({ notif_id }) => notif_id)) });
  return {
    twins: latest.filter((other) => other.notif_id !== notification.notif_id && keyOf(other) === key),
    takeBack: () => answered.setState({ [key]: before }),
  };
}
