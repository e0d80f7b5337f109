import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { call } from '@/core/api/call';
import { retry } from '@/core/api/retry';
import type { NotificationRecord } from '@/core/records/notifications';
import { onSessionEnded } from '@/core/session/sessionLife';

/** What was opened in this run, by `notif_id`: lists loaded earlier still call it new. False = taken back. */
const opened = createStore<Record<number, boolean>>(() => ({}));
onSessionEnded(() => opened.setState({}, true));

type Notification = Pick<NotificationRecord, 'notif_id' | 'notif_local_state'>;

export const isOpened = ({ notif_id, notif_local_state }: Notification) =>
  opened.getState()[notif_id] ?? !!notif_local_state;

export const useIsOpened = ({ notif_id, notif_local_state }: Notification) =>
  useStore(opened, (marks) => marks[notif_id] ?? !!notif_local_state);

export const handleUpdateLocalState = ({ notif_id }: Notification, is: boolean) => opened.setState({ [notif_id]: is });

/** Here at once, and on the back end for later runs. */
export function updateNotificaionState(notification: Notification) {
  handleUpdateLocalState(notification, true);
  const send = () => call(`api/notifications/${notification.notif_id}`, { method: 'PUT', body: {} });
  void retry(send).catch(() => {}); // it stays opened here, and is new again after a restart
}
