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

/**
 * An account to which the user can switch. `owner` is the user_id of the account that added it. The other fields are
 * copied from the answer of the sign-in.
 */
export type AccountEntry = { user: User; owner: number } & Record<string, unknown>;

/** The session of a person who has switched to one of their pages. It is stored so that they can switch back. */
export type OwnerSession = {
  user: User;
  access_token: string;
  /** Copied from `SessionState`, and not used here. */
  isConnectingMutliAccount: boolean;
  /** The page to which the person has switched. Another page doesn't offer to switch back. */
  page_id?: number;
};
