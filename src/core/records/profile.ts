import type { Language } from '../../i18n/texts';
import type { Answer, Flag } from './page';

export type Civility = 'M' | 'F' | 'A';

export type BadgeFamily =
  'user_badge_goal' | 'user_badge_business' | 'user_badge_hobby' | 'user_badge_food' | 'user_badge_color';

/** The chosen value of each family, null = not chosen. */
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

/** What every form of a user carries. */
export type UserBase = UserBadges & {
  user_id: number;
  /** The GIVEN name, empty for a page. */
  user_surname: string;
  /** The FAMILY name, or a page's name. */
  user_name: string;
  /** Without @. */
  user_username: string;
  user_civility: Civility | '';
  user_type: 'PAGE' | null;
  user_verified: Flag;
  user_gold: Flag;
  /** Percent, seen from the viewer. */
  user_match_value: number;
};

export type UserAccount = {
  user_email: string;
  user_ville: string;
  /** A person: Sort_Order of a SignupCountry; a page: ip_country_id of a Country. */
  user_pays: number | null;
  user_lang_session: Language;
  user_langue: Language;
  user_show_last_seen: Flag;
  /** 1 = unsubscribed from e-mails. */
  user_email_notification: Flag;
  user_active: Flag;
  /** Null or an empty text for a person. */
  user_visible: Flag | null | '';
  user_last_activity: string | null;
  user_oauth_provider: OauthProvider | null;
  user_oauth_id: string | null;
  user_email_verified_at: string | null;
  user_created_at: string;
  user_updated_at: string;
  /** Only on one's own record. */
  user_wallet_balance?: number;
};

export type BuddyPivot = {
  budd_sender: number;
  budd_receiver: number;
  /** 0 pending, 1 accepted */
  budd_state: 0 | 1;
  budd_send_date: string;
  budd_received_date: string;
  budd_response_date: string | null;
};

/** One entry of a relation array: the viewer. */
export type Relation = { user_id: number };
export type InviteRelation = Relation & { pivot: BuddyPivot };

/** How the viewer and a user stand to each other: an array with an entry means yes. */
export type UserRelations = {
  /** This user asked the viewer. */
  invite_sent: InviteRelation[];
  /** The viewer asked this user. */
  invite_received: InviteRelation[];
  /** Buddies have one entry in exactly one of the next two. */
  friends_invited: Relation[];
  friends_accepted: Relation[];
  /** The viewer is this user's fan. */
  followers: Relation[];
};

/** A user inside lists and other records. */
export type UserRow = UserBase & { profile: ProfilePicture };

/** The row of some lists: the picture stands on the row itself. */
export type FlatUserRow = UserBase & { prof_picture: string | null };

export type UserRowWithRelations = UserRow & UserRelations;

/** The whole record: the signed-in user, the details of a profile. */
export type FullUser = UserBase & UserAccount & { profile: UserProfile };

/** A user from any answer but the flat lists: a row at least, the whole record at most. */
export type User = UserBase &
  Partial<UserAccount> &
  Partial<UserRelations> & {
    profile: ProfilePicture & Partial<UserProfile>;
    /** Not empty = online. Only in answers of the chat. */
    connection_status?: unknown[];
  };

/** Any row of any list, for controls that show people. */
export type AnyUserRow = UserBase & { profile?: ProfilePicture; prof_picture?: string | null };

export type ProfileDetails = FullUser &
  UserRelations & {
    /** Together with friends_invited_count the number of buddies. */
    friends_accepted_count: number;
    friends_invited_count: number;
    followers_count: number;
    followings_count: number;
    /** Reactions received: a sum, which may come as a text. */
    sond_soutiens_count: number | string;
    opinions_count: number;
    votes_count: number;
    top_comments_count: number;
    top_suggestions_count: number;
    /** The viewer has muted this user. */
    muters_friends: Flag;
  };

/** `type` is BLOCKED, SUSPENDED, or anything else for a deactivated or unknown account. */
export type ProfileRefusal = { success: false; type: string };
export type ProfileDetailsAnswer = { success: true; user_profile_details: ProfileDetails } | ProfileRefusal;

/** The first entry is the user. */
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
  /** cat_id of each category, none for a person. */
  categories: number[];
  profile: Pick<
    UserProfile,
    'prof_title' | 'prof_description' | 'prof_email' | 'prof_site_web' | 'prof_phone' | 'prof_birthday'
  >;
};

/** A buddy as the phone keeps it for mentions. */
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
  /** The user_id. */
  id: number;
  /** The user_username. */
  name: string;
  prof_picture: string | null;
};
