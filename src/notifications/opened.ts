import { call } from '@/core/api/call';
import { retry } from '@/core/api/retry';
import { recordKey, setOptimisticChanges, optimisticRecord, useOptimisticRecord } from '@/core/cache/optimisticRecords';
import type { NotificationRecord } from '@/core/records/notifications';

type Notification = Pick<NotificationRecord, 'notif_id' | 'notif_local_state'>;

export const isOpened = (notification: Notification) => !!optimisticRecord(notification, 'notif_id').notif_local_state;

export const useIsOpened = (notification: Notification) =>
  !!useOptimisticRecord(notification, 'notif_id').notif_local_state;

/** For the rest of this run: lists loaded earlier still call it new. */
export const handleUpdateLocalState = (notification: Notification, is: boolean) =>
  setOptimisticChanges(recordKey(notification, 'notif_id'), [(row) => ({ ...row, notif_local_state: is ? 1 : 0 })]);

/** Here at once, and on the back end for later runs. */
export function updateNotificaionState(notification: Notification) {
  handleUpdateLocalState(notification, true);
  const send = () =>
    call(`api/notifications/${notification.notif_id}`, { method: 'PUT', body: {}, withoutSuccessFlag: true });
  void retry(send).catch(() => {}); // it stays opened here, and is new again after a restart
}
