import type { Language } from '../../i18n/texts';
import type { AgoraRecord } from './agoras';
import type { OpinionRecord, Reaction } from './opinions';
import type { Flag } from './page';
import type { UserRow } from './profile';
import type { GiftType } from './wallet';

export type NotificationRecord = {
  notif_id: number;
  /** Determines the icon and the screen that opens. The server may send unknown types, which have neither. */
  notif_type: 0 | 1 | 2 | 3 | 4 | 5 | 6 | 10 | 14 | 18;
  notif_from: number;
  user_from: UserRow;
  notif_created: string;
  /** Starts with the sender's given name and family name, each followed by a space. */
  notif_content_fr: string;
  /** May be empty. */
  notif_content_en: string;
  /** The text of the comment, or `Commentaire audio` for a voice note. */
  notif_comtext: string | null;
  notif_message: string | null;
  /** 0 or null if there is none */
  notif_opid: number | null;
  notif_agoid: number | null;
  notif_story_id: number | null;
  /** Both flags mean that the user has opened the notification. */
  notif_state: Flag;
  notif_local_state: Flag;
  /** The fields that the notification shows, and those by which a deleted opinion is found. */
  opinion: Pick<
    OpinionRecord,
    'sond_id' | 'sond_user' | 'sond_type' | 'sond_caption' | 'sond_picture' | 'sond_thumbnail'
  > | null;
  recompense: { type: GiftType } | null;
  soutien: Reaction | null;
  agora: Pick<AgoraRecord, 'ago_id' | 'ago_title' | 'ago_picture'> | null;
};

/** The push token and the language of a user. Without a device, `success` is false and the token empty. */
export type PushTokenInfo = {
  success: boolean;
  user_notif_token: { user_notif_token: string } | null;
  user_lang: { user_lang_session: Language } | null;
};
