import type { Language } from '../../i18n/texts';
import type { Flag } from './page';

export type UserSettings = {
  /** The app's language; pushes to this user are worded in it. */
  user_lang_session: Language;
  /** The language of notifications. */
  user_langue: Language;
  /** Who may mention this user. */
  user_tagged_by: 'EVERYBODY' | 'BUDDIES_AND_FOLLOWERS' | 'NOBODY';
  /** 1 = unsubscribed from e-mails. */
  user_email_notification: Flag;
};

/** `message` is shown whether or not the invitation was sent. */
export type InviteByEmailAnswer = { success: boolean; message: string };
