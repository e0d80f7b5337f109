import type { State } from '../state';
import { isOnline } from '../views/people';
import type { NotificationEvent } from './notificationEvents';

interface About {
  from: number;
  to: number;
  /** `sond_id` */
  opinion?: number;
  /** The text of the comment concerned. */
  comment?: string;
  /** `ago_id` */
  agora?: number;
  story?: number;
  /** `type_recom_id` */
  gift?: number;
  /** `sout_id` */
  reaction?: number;
  /** A text to show if there is no opinion. */
  message?: string;
  /** The time of the event, for seed data. */
  at?: string;
}

/** Notifies a user of another user's action, unless the receiver has muted or blocked that user. */
export function notify(state: State, event: NotificationEvent, about: About): void {
  const { from, to } = about;
  const receiver = state.users.get(to);
  if (!receiver || from === to || state.mutes.has(to, from) || state.blocks.has(to, from)) return;
  if (event === 'message' && isOnline(state, receiver)) return; // the app shows the message itself
  state.notifications.insert({
    notif_user: to,
    notif_from: from,
    notif_event: event,
    notif_created: about.at ?? state.clock.now(),
    notif_comtext: about.comment ?? null,
    notif_message: about.message ?? null,
    notif_opid: about.opinion ?? null,
    notif_agoid: about.agora ?? null,
    notif_story_id: about.story ?? null,
    notif_gift: about.gift ?? null,
    notif_reaction: about.reaction ?? null,
    notif_french_only: false,
    opened: 0,
    delivered: false,
    confirmed: false,
  });
}
