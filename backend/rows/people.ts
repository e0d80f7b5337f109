import type { BuddyPivot, FullUser } from '@/core/records/profile';
import type { UserSettings } from '@/core/records/settings';

/** What is known of an account, whoever looks: the viewer's match is worked out, the rest of the record stands here. */
export type StoredUser = Omit<FullUser, 'user_match_value' | 'user_wallet_balance'> &
  Pick<UserSettings, 'user_tagged_by'> & {
    user_wallet_balance: number;
    /** Salted; null for an account that signs in through a provider only. */
    password: string | null;
    state: 'active' | 'suspended' | 'deactivated' | 'deleted';
    /** When it was deactivated or deleted. */
    ended_at: string | null;
    badges_changed_at: string | null;
    /** Seen at every moment, without an app that says so. */
    always_online: boolean;
    /** What the account writes back to every message, by turns. Only one of the seeds has any. */
    answers: readonly string[];
    /** The device that pushes go to. */
    device_token: string | null;
    /** `cat_id`s of a page. */
    categories: number[];
  };

export type StoredBuddy = BuddyPivot & { budd_id: number };

/** A place in a page's team; pending until the user accepts. */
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
  /** The two faces of the identity card. */
  cards: string[];
  /** Addresses by name of the field. */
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
