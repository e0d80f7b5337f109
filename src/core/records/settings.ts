import type { Language } from '../../i18n/texts';
import type { Flag } from './page';

export type UserSettings = {
  /** The language of the app, and of push messages to this user. */
  user_lang_session: Language;
  /** The language of notifications. */
  user_langue: Language;
  /** Who may mention this user. */
  user_tagged_by: 'EVERYBODY' | 'BUDDIES_AND_FOLLOWERS' | 'NOBODY';
  /** 1: the user has unsubscribed from e-mails. */
  user_email_notification: Flag;
};

/** `message` is shown after a success and after a failure. */
export type InviteByEmailAnswer = { success: boolean; message: string };
