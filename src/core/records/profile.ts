import type { Language } from '../../i18n/texts';
import type { Answer, Flag } from './page';

/** Male, female, or other. */
export type Civility = 'M' | 'F' | 'A';

export type BadgeFamily =
  'user_badge_goal' | 'user_badge_business' | 'user_badge_hobby' | 'user_badge_food' | 'user_badge_color';

/** The chosen value of each family, or null. */
export type UserBadges = Record<BadgeFamily, string | null>;

export type OauthProvider = 'google' | 'apple' | 'microsoft';

export type UserProfile = {
  /** The owner's user_id. */
  prof_user: number;
  prof_picture: string | null;
  prof_cover: string | null;
  prof_title: string | null;
  prof_description: string | null;
  prof_email: string | null;
  prof_phone: string | null;
  prof_site_web: string | null;
  /** YYYY-MM-DD */
  prof_birthday: string | null;
  prof_country: number | null;
};

export type ProfilePicture = Pick<UserProfile, 'prof_user' | 'prof_picture'>;

/** The fields that every record of a user has. */
export type UserBase = UserBadges & {
  user_id: number;
  /** The given name (not the family name). Empty for a page. */
  user_surname: string;
  /** The family name, or the name of a page. */
  user_name: string;
  /** Without a leading @. */
  user_username: string;
  user_civility: Civility | '';
  user_type: 'PAGE' | null;
  user_verified: Flag;
  user_gold: Flag;
  /** How well the user matches the viewer, in percent. */
  user_match_value: number;
};

export type UserAccount = {
  user_email: string;
  /** The town. */
  user_ville: string;
  /** For a person, the Sort_Order of a `SignupCountry`. For a page, the ip_country_id of a `Country`. */
  user_pays: number | null;
  /** The language of the app, and of push messages to this user. */
  user_lang_session: Language;
  /** The language of notifications. */
  user_langue: Language;
  user_show_last_seen: Flag;
  /** 1: unsubscribed from e-mails. */
  user_email_notification: Flag;
  user_active: Flag;
  /** Whether a page is visible. Null or an empty text for a person. */
  user_visible: Flag | null | '';
  user_last_activity: string | null;
  user_oauth_provider: OauthProvider | null;
  user_oauth_id: string | null;
  user_email_verified_at: string | null;
  user_created_at: string;
  user_updated_at: string;
  /** Only on the signed-in user's own record. */
  user_wallet_balance?: number;
};

export type BuddyPivot = {
  budd_sender: number;
  budd_receiver: number;
  /** 0: pending, 1: accepted */
  budd_state: 0 | 1;
  budd_send_date: string;
  budd_received_date: string;
  budd_response_date: string | null;
};

/** `user_id` is the viewer's, not that of the user whose record contains the relation. */
export type Relation = { user_id: number };
export type InviteRelation = Relation & { pivot: BuddyPivot };

/** The relations between the viewer and a user. Each array is empty, or has one entry if the relation exists. */
export type UserRelations = {
  /** This user has sent the viewer a buddy request. */
  invite_sent: InviteRelation[];
  /** The viewer has sent this user a buddy request. */
  invite_received: InviteRelation[];
  /** For buddies, exactly one of the next two arrays has an entry. */
  friends_invited: Relation[];
  friends_accepted: Relation[];
  /** Has an entry if the viewer is a fan of this user. */
  followers: Relation[];
};

/** A user in lists and in other records. */
export type UserRow = UserBase & { profile: ProfilePicture };

/** In some lists, the picture is a field of the row itself. */
export type FlatUserRow = UserBase & { prof_picture: string | null };

export type UserRowWithRelations = UserRow & UserRelations;

/** The full record, for the signed-in user and for profile details. */
export type FullUser = UserBase & UserAccount & { profile: UserProfile };

/** A user from any answer except for a `FlatUserRow`. Fields beyond `UserRow` may be missing. */
export type User = UserBase &
  Partial<UserAccount> &
  Partial<UserRelations> & {
    profile: ProfilePicture & Partial<UserProfile>;
    /** Online if not empty. Only in answers of the chat. */
    connection_status?: unknown[];
  };

/** A row of any list, for components that show people. */
export type AnyUserRow = UserBase & { profile?: ProfilePicture; prof_picture?: string | null };

export type ProfileDetails = FullUser &
  UserRelations & {
    /** The number of buddies is this plus friends_invited_count. */
    friends_accepted_count: number;
    friends_invited_count: number;
    followers_count: number;
    followings_count: number;
    /** The number of reactions received. May be a string. */
    sond_soutiens_count: number | string;
    opinions_count: number;
    votes_count: number;
    top_comments_count: number;
    top_suggestions_count: number;
    /** The viewer has muted this user. */
    muters_friends: Flag;
  };

/** `type`: BLOCKED, SUSPENDED, or any other text for a deactivated or unknown account. */
export type ProfileRefusal = { success: false; type: string };
export type ProfileDetailsAnswer = { success: true; user_profile_details: ProfileDetails } | ProfileRefusal;

/** The first entry is the requested user. */
export type ProfileInfoAnswer = Answer<{ user_profile_info: User[] }>;

export type ProfileEditData = Pick<
  FullUser,
  | 'user_civility'
  | 'user_surname'
  | 'user_name'
  | 'user_username'
  | 'user_pays'
  | 'user_ville'
  | 'user_email'
  | 'user_visible'
> & {
  /** The cat_id of each category. Empty for a person. */
  categories: number[];
  profile: Pick<
    UserProfile,
    'prof_title' | 'prof_description' | 'prof_email' | 'prof_site_web' | 'prof_phone' | 'prof_birthday'
  >;
};

/** A buddy as it is stored on the phone for mentions. */
export type MentionBuddy = Pick<
  UserBase,
  | 'user_id'
  | 'user_name'
  | 'user_surname'
  | 'user_username'
  | 'user_civility'
  | 'user_verified'
  | 'user_match_value'
  | BadgeFamily
> & {
  /** The same as user_id. */
  id: number;
  /** The same as user_username. */
  name: string;
  prof_picture: string | null;
};
