import { logBug } from '@/async/logBug';
import { call } from '@/core/api/call';
import { retry } from '@/core/api/retry';
import {
  changesKey,
  optimisticRecord,
  setOptimisticChanges,
  useOptimisticRecord,
} from '@/core/cache/optimisticRecords';
import type { NotificationRecord } from '@/core/records/notifications';

type Notification = Pick<NotificationRecord, 'notif_id' | 'notif_local_state'>;

export const isOpened = (notification: Notification) => !!optimisticRecord(notification, 'notif_id').notif_local_state;

export const useIsOpened = (notification: Notification) =>
  !!useOptimisticRecord(notification, 'notif_id').notif_local_state;

/** Shows the notification as opened until the app is closed, whatever the loaded lists contain. */
export const handleUpdateLocalState = (notification: Notification, isOpen: boolean) =>
  setOptimisticChanges(changesKey(notification, 'notif_id'), [
    (row) => ({ ...row, notif_local_state: isOpen ? 1 : 0 }),
  ]);

/** Marks the notification as opened, here and on the server. */
export function updateNotificaionState(notification: Notification) {
  handleUpdateLocalState(notification, true);
  const send = () =>
    call(`api/notifications/${notification.notif_id}`, { method: 'PUT', body: {}, withoutSuccessFlag: true });
  void retry(send).catch(logBug); // after a failure, the notification is shown as new again at the next start
}
