import type { FullUser, User, UserRow } from './profile';

export type PageCategory = {
  cat_id: number;
  /** French. */
  cat_name: string;
  cat_name_en: string;
};

/** A business page is an account of its own. */
export type PageAccount = UserRow & { user_email: string; categories: number[] };

export type PageEntry = {
  page: PageAccount;
  /** Signs in as the page. In every answer, never in what the phone stores. */
  access_token?: string;
  /** The page's. */
  user_id: number;
};

/** Texts to show under the fields. */
export type PageRefusal = { errors: { user_username?: string[]; user_email?: string[] } };

export type PageModerationRequest = { up_id: number; page: UserRow };
export type PageRole = 'OWNER' | 'ADMIN' | 'MODERATOR';

/** The answer when another account is added. */
export type AddedAccount = { user: FullUser; access_token: string };

/** An account kept for switching; `owner` is the user_id of the account that added it. */
export type AccountEntry = { user: User; owner: number } & Record<string, unknown>;

/** The person who signed in as a page; only the session of `page_id` offers the way back. */
export type OwnerSession = {
  user: User;
  access_token: string;
  isConnectingMutliAccount: boolean;
  page_id?: number;
};
