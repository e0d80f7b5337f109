import type { FullUser, User, UserRow } from './profile';

export type PageCategory = {
  cat_id: number;
  /** In French. */
  cat_name: string;
  cat_name_en: string;
};

/** A business page. It is an account of its own. */
export type PageAccount = UserRow & { user_email: string; categories: number[] };

export type PageEntry = {
  page: PageAccount;
  /** The token to sign in as the page. Every answer has it, but it is never stored on the phone. */
  access_token?: string;
  /** The user_id of the page. */
  user_id: number;
};

/** Error texts to show under the fields. */
export type PageRefusal = { errors: { user_username?: string[]; user_email?: string[] } };

export type PageModerationRequest = { up_id: number; page: UserRow };
export type PageRole = 'OWNER' | 'ADMIN' | 'MODERATOR';

/** The result of adding another account. */
export type AddedAccount = { user: FullUser; access_token: string };

/** An account to which the user can switch. `owner`: the user_id of the account that added it. */
export type AccountEntry = { user: User; owner: number } & Record<string, unknown>;

/** The person who signed in as a page. Only the session of `page_id` lets them switch back. */
export type OwnerSession = {
  user: User;
  access_token: string;
  isConnectingMutliAccount: boolean;
  page_id?: number;
};
