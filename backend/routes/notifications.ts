import type { PushTokenInfo } from '@/core/records/notifications';
import { notFound, refuse } from '../core/answers';
import { newestFirst } from '../core/order';
import { routes, type View } from '../core/routes';
import type { StoredNotification } from '../rows/notifications';
import { notificationRecord } from '../views/notifications';
import { userOf } from '../views/people';

export default routes({
  // The server returns this count as a text.
  'GET api/unread_notifs_count': (call) => ({ notifications: String(unconfirmed(call).length) }),

  'GET api/unread_notifs': (call) => ({
    notifications: unconfirmed(call)
      .reverse() // oldest first
      .map((row) => notificationRecord(call, row)),
  }),

  'GET api/paginated_notifs': (call) => ({
    notifications: call.page(ownNotifications(call), (row) => {
      row.delivered = true;
      return notificationRecord(call, row);
    }),
  }),

  'POST api/confirm-notifications noSuccessFlag': (call) => {
    for (const row of ownNotifications(call)) row.confirmed ||= row.delivered;
  },

  'PUT api/notifications/{notif_id} noSuccessFlag': ({ state, viewer, path }) => {
    const row = state.notifications.get(path.notif_id);
    if (row?.notif_user !== viewer.user_id) notFound();
    row.opened = 1;
  },

  'GET api/user/get-notifications-token/{user_id}': ({ state, path }) => {
    const user = userOf(state, path.user_id);
    const info: PushTokenInfo = {
      success: user.device_token !== null,
      user_notif_token: { user_notif_token: user.device_token ?? '' },
      user_lang: { user_lang_session: user.user_lang_session },
    };
    return info;
  },

  // A device belongs to the account that registered it last.
  'POST api/user/update-notifications-token noSuccessFlag': ({ state, viewer, body }) => {
    const token = body.text('user_notif_token') ?? refuse({ message: 'No token' }, 422);
    for (const user of state.users.filter(({ device_token }) => device_token === token)) user.device_token = null;
    viewer.device_token = token;
  },
});

function ownNotifications({ state, viewer }: View): StoredNotification[] {
  return newestFirst(
    state.notifications.filter((row) => row.notif_user === viewer.user_id),
    (row) => row.notif_created,
  );
}

function unconfirmed(view: View): StoredNotification[] {
  return ownNotifications(view).filter((row) => !row.confirmed);
}
