import type { NotificationEvent } from '../core/notificationEvents';

export interface StoredNotification {
  notif_id: number;
  notif_user: number;
  notif_from: number;
  notif_event: NotificationEvent;
  notif_created: string;
  notif_comtext: string | null;
  notif_message: string | null;
  notif_opid: number | null;
  notif_agoid: number | null;
  notif_story_id: number | null;
  /** `type_recom_id` of the gift. */
  notif_gift: number | null;
  /** `sout_id` of the reaction. */
  notif_reaction: number | null;
  /** An old notification without an English text. */
  notif_french_only: boolean;
  /** Whether the user has tapped the notification. */
  opened: 0 | 1;
  /** Whether the app has loaded the notification in a page of the list. */
  delivered: boolean;
  /** Whether the app has then confirmed it. Until then it counts as unread. */
  confirmed: boolean;
}

export interface StoredPush {
  to: string;
  title: string;
  body: string;
  sound: string | null;
  priority: string | null;
  badge: number | null;
  data: unknown;
  at: string;
}

export interface StoredMail {
  to: string;
  subject: string;
  /** The content: a code, or a link. */
  body: string;
  at: string;
}
