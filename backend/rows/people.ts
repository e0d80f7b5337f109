import type { BuddyPivot, FullUser } from '@/core/records/profile';
import type { UserSettings } from '@/core/records/settings';

/** A stored account. Only fields that don't depend on the viewer, so not the match. */
export type StoredUser = Omit<FullUser, 'user_match_value' | 'user_wallet_balance'> &
  Pick<UserSettings, 'user_tagged_by'> & {
    user_wallet_balance: number;
    /** The salted hash. Null if the account signs in only with a provider. */
    password: string | null;
    state: 'active' | 'suspended' | 'deactivated' | 'deleted';
    /** The date of the deactivation or deletion. */
    ended_at: string | null;
    badges_changed_at: string | null;
    /** Always online, for seed accounts. */
    always_online: boolean;
    /** Automatic answers to messages, used in turn. Only one seed account has them. */
    automatic_answers: readonly string[];
    /** The push token of the device. */
    device_token: string | null;
    /** The `cat_id`s of a page. */
    categories: number[];
  };

export type StoredBuddy = BuddyPivot & { budd_id: number };

/** A member of a page's team. Pending until the user accepts. */
export interface StoredModeration {
  up_id: number;
  up_page_id: number;
  up_user_id: number;
  up_role: 'OWNER' | 'ADMIN' | 'MODERATOR';
  accepted: boolean;
}

export interface StoredVerification {
  verif_id: number;
  verif_user: number;
  surname: string;
  name: string;
  birthday: string;
  /** The front and the back of the identity card. */
  cards: string[];
  /** The links, by the name of their field. */
  links: Record<string, string>;
}

export interface StoredReport {
  report_id: number;
  report_user: number;
  report_type: 'opinion' | 'comment' | 'conversation';
  /** `sond_id`, `com_id`, or the partner's `user_id`. */
  report_target: number;
  report_reasons: string;
  report_info: string;
  report_date: string;
}
