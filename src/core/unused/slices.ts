import type { NotificationRecord } from '../records/notifications';
import type { UserRow } from '../records/profile';
import { people, type Rows, rowsBy } from '../store/rows';
import { slice } from '../store/slice';
import { agora, home, random, recent, viral } from './feedSlice';

const byNotification = rowsBy((row: { notif_id?: number }) => row.notif_id);

const notifications = slice({ notifications: [] as NotificationRecord[], notifications_number: 0 })({
  REFRESH_NOTIFICATIONS_NUMBER: (_state, notifications_number: number) => ({ notifications_number }),
  REFRESH_NOTIFICATIONS: (_state, rows: Rows<NotificationRecord>) => ({ notifications: rows ?? [] }),
  ADD_NEW_NOTIFICATIONS: ({ notifications: old }, rows: Rows<NotificationRecord>) => ({
    notifications: [...byNotification.newOf(old, rows), ...old],
  }),
  ADD_NOTIFICATIONS: ({ notifications: old }, rows: Rows<NotificationRecord>) => ({
    notifications: [...old, ...byNotification.newOf(old, rows)],
  }),
  UPDATE_NOTIFICATION_STATE: ({ notifications: old }, notification: NotificationRecord) => ({
    notifications: byNotification.replace(old, notification),
  }),
  DELETE_NOTIFICATION: ({ notifications: old }, notification: Pick<NotificationRecord, 'notif_id'>) => ({
    notifications: byNotification.remove(old, notification),
  }),
  CLEAR_NOTIFICATIONS: () => ({ notifications: [], notifications_number: 0 }),
});

const peopleMatch = slice({ peoples: [] as UserRow[] })({
  REFRESH_PEOPLE_MATCH: (_state, rows: Rows<UserRow>) => ({ peoples: rows ?? [] }),
  ADD_PEOPLE_MATCH: ({ peoples }, rows: Rows<UserRow>) => ({ peoples: [...peoples, ...people.newOf(peoples, rows)] }),
  UPDATE_PEOPLE_MATCH: ({ peoples }, user: UserRow) => ({ peoples: people.replace(peoples, user) }),
  DELETE_PEOPLE_MATCH: ({ peoples }, user: { user_id: number }) => ({ peoples: people.remove(peoples, user) }),
  CLEAR_PEOPLE_MATCH: () => ({ peoples: [] }),
});

type Message = { notif_id?: number };

const messages = slice({ data: [] as Message[], messages: [] as Message[] })({
  REFRESH_MESSAGES: (_state, rows: Rows<Message>) => ({ messages: rows ?? [], data: rows ?? [] }),
  ADD_NEW_MESSAGES: ({ messages: old }, rows: Rows<Message>) => ({
    messages: [...byNotification.newOf(old, rows), ...old],
  }),
  ADD_MESSAGES: ({ messages: old }, rows: Rows<Message>) => ({
    messages: [...old, ...byNotification.newOf(old, rows)],
  }),
  UPDATE_MESSAGE: ({ messages: old }, message: Message) => ({ messages: byNotification.replace(old, message) }),
  DELETE_MESSAGE: ({ messages: old }, message: Message) => ({ messages: byNotification.remove(old, message) }),
  CLEAR_MESSAGES: () => ({ messages: [] }),
  CLEAR_ALL: () => ({ data: [], messages: [] }),
});

/** They lie empty in the stored entry of every phone. */
export const unusedSlices = {
  ReducerNotification: notifications,
  ReducerHome: home,
  ReducerRandom: random,
  ReducerRecent: recent,
  ReducerViral: viral,
  ReducerAgora: agora,
  ReducerPeopleMatch: peopleMatch,
  ReducerMessage: messages,
};
