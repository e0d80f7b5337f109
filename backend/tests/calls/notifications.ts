/*
 * Covers the list of notifications, the ways to mark them as seen and the token for push messages.
 * One notification shape serves both the unread list and the paged one. The unread count and list
 * are asked for before the call that confirms notifications.
 */
import type { NotificationRecord, PushTokenInfo } from '@/core/records/notifications';
import type { State } from '../../state';
import { opinion, reaction } from '../opinionShapes';
import { userRow } from '../peopleShapes';
import type { Case } from '../calls.test';
import { nothing, oneOf, orNull, page, record, some } from '../shape';
import { giftType } from './wallet';

/**
 * The linked records at the end may each be null, as a notification need not concern an opinion, a
 * gift, a reaction or an agora.
 */
const notification = record<NotificationRecord>({
  notif_id: 'int',
  notif_type: 'int',
  notif_from: 'int',
  user_from: userRow,
  notif_created: 'date',
  notif_content_fr: 'text',
  notif_content_en: 'text',
  notif_comtext: 'text?',
  notif_message: 'text?',
  notif_opid: 'int?',
  notif_agoid: 'int?',
  notif_story_id: 'int?',
  notif_state: 'flag',
  notif_local_state: 'flag',
  opinion: orNull(opinion),
  recompense: orNull({ fields: { type: giftType } }),
  soutien: orNull(reaction),
  agora: orNull({ fields: { ago_id: 'int', ago_title: 'text', ago_picture: 'address?' } }),
});

/**
 * Keeps just the fields, so that they can be spread. The answer for ben uses them as they are, and
 * the one for chloe adds success false, which is why success is left out of the record type.
 */
const pushToken = record<Omit<PushTokenInfo, 'success'>>({
  user_notif_token: { fields: { user_notif_token: 'text' } },
  user_lang: { fields: { user_lang_session: oneOf('fr', 'en') } },
}).fields;

export default (state: State): Case[] => {
  const id = (username: string) => state.users.find((user) => user.user_username === username)?.user_id;
  // The id in the PUT path is read while this list is built, from the first notification in the
  // state.
  return [
    { call: 'GET api/unread_notifs_count', successWith: { notifications: 'int/digits' } },
    { call: 'GET api/unread_notifs', successWith: { notifications: some(notification) } },
    { call: 'GET api/paginated_notifs?page=1', successWith: { notifications: page(notification) } },
    // The last page contains the oldest kinds.
    { call: 'GET api/paginated_notifs?page=3', successWith: { notifications: page(notification) } },
    { call: 'POST api/confirm-notifications', body: {}, wholeAnswer: nothing },
    { call: `PUT api/notifications/${state.notifications.all()[0]?.notif_id}`, body: {}, wholeAnswer: nothing },
    { call: `GET api/user/get-notifications-token/${id('ben')}`, successWith: pushToken },
    {
      call: `GET api/user/get-notifications-token/${id('chloe')}`,
      wholeAnswer: { fields: { success: false, ...pushToken } }, // her phone has no token
    },
    {
      call: 'POST api/user/update-notifications-token',
      body: { user_id: id('awa'), user_notif_token: 'token' },
      wholeAnswer: nothing,
    },
  ];
};
