import type { Language } from '../../i18n/texts';
import type { AgoraRecord } from './agoras';
import type { OpinionRecord, Reaction } from './opinions';
import type { Flag } from './page';
import type { UserRow } from './profile';
import type { GiftType } from './wallet';

export type NotificationRecord = {
  notif_id: number;
  /** Decides icon and target. The back end may have a newer one, which has neither. */
  notif_type: 0 | 1 | 2 | 3 | 4 | 5 | 6 | 10 | 14 | 18;
  notif_from: number;
  user_from: UserRow;
  notif_created: string;
  /** Begins with the sender's given name, blank, family name, blank. */
  notif_content_fr: string;
  /** May be empty. */
  notif_content_en: string;
  /** The comment concerned; `Commentaire audio` for a voice note. */
  notif_comtext: string | null;
  notif_message: string | null;
  /** 0 or null = none */
  notif_opid: number | null;
  notif_agoid: number | null;
  notif_story_id: number | null;
  /** Both: opened. */
  notif_state: Flag;
  notif_local_state: Flag;
  /** What a strip shows of it, and by what it is taken away. */
  opinion: Pick<
    OpinionRecord,
    'sond_id' | 'sond_user' | 'sond_type' | 'sond_caption' | 'sond_picture' | 'sond_thumbnail'
  > | null;
  recompense: { type: GiftType } | null;
  soutien: Reaction | null;
  agora: Pick<AgoraRecord, 'ago_id' | 'ago_title' | 'ago_picture'> | null;
};

/** Where and in which language to push to a user; `success` is false and the token empty without a device. */
export type PushTokenInfo = {
  success: boolean;
  user_notif_token: { user_notif_token: string };
  user_lang: { user_lang_session: Language };
};
