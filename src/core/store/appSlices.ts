import type { NotificationRecord } from '../records/notifications';
import type { UserRow } from '../records/profile';
import type { Rows } from './rows';
import { slice } from './slice';

export const CreateNotificationStore = slice({
  /** The first page. */
  notifications: [] as NotificationRecord[],
  show_notification_icon: false,
  /** The badge of the bell. */
  number_notifications: 0,
  notifications_number: 0,
})({
  ADD_NOTIFICATIONS: (_state, rows: Rows<NotificationRecord>) => ({ notifications: rows ?? [] }),
  UPDATE_NOTIFICATIONS: ({ notifications: old }, rows: Rows<NotificationRecord>) => ({
    notifications: [...(rows ?? []), ...old],
  }),
  UPDATE_NOTIFICATION_ICON: (_state, show_notification_icon: boolean) => ({ show_notification_icon }),
  RESET_NOTIFICATIONS_LIST: () => ({ notifications: [] }),
  /** Adds to the badge, where ADD_NUMBER_OF_NOTIFICATIONS sets it. */
  NUMBER_OF_NOTIFICATIONS: ({ number_notifications }, more: number) =>
    Number.isFinite(more) ? { number_notifications: number_notifications + more } : {},
  ADD_NUMBER_OF_NOTIFICATIONS: (_state, number_notifications: number) => ({ number_notifications }),
  VIEW_NOTIFICATIONS: ({ number_notifications }) => ({ number_notifications: number_notifications - 1 }),
  RESET_NUMBER_OF_NOTIFICATIONS: () => ({ number_notifications: 0 }),
});

export const createOneToOneStore = slice({
  one_to_one: [] as UserRow[],
  /** Unread chats: the badge of the tab. */
  one_to_one_messages: 0,
  user_tchat: {},
})({
  ADD_ONE_TO_ONE: (_state, one_to_one: UserRow[]) => ({ one_to_one }),
  NUMBER_OF_ONE_TO_ONE_MESSAGES: (_state, one_to_one_messages: number) => ({ one_to_one_messages }),
  CLEAR_ONE_TO_ONE: () => ({ one_to_one: [], one_to_one_messages: 0 }),
});
