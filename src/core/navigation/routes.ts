import type { NavigatorScreenParams } from '@react-navigation/native';
import type { ChatPartner } from '../records/chat';
import type { Flag } from '../records/page';
import type { User } from '../records/profile';
import type { StoryAuthor } from '../records/stories';
import type { TopUp, TransactionMethod } from '../records/wallet';

export type TabName = 'HomeStack' | 'PublicStack' | 'OpinionStack' | 'OneToOneStack' | 'AgoraStack';

type BadgeField =
  'user_badge_goal' | 'user_badge_business' | 'user_badge_hobby' | 'user_badge_food' | 'user_badge_color';
type Badges = { [Field in BadgeField]?: string | null };
type Names = { user_surname?: string; user_name?: string };

/** The list or screen that shows an opinion, or from which it was opened. */
export type OpinionSource =
  | 'Home'
  | 'ForYou'
  | 'Recent'
  | 'Viral'
  | 'Profil'
  | 'Agora'
  | 'Clips'
  | 'ViewOpinionClips'
  | 'Search'
  | 'Public'
  | 'Notification'
  | 'Bookmark'
  | 'Schedule';

/** The parameters of the opinion composer. Without them it creates a new opinion. */
type ComposerParams = {
  /** The user's own opinion to edit. */
  sond_id?: number;
  /** The agora in which to publish a new opinion. */
  agora?: { ago_id: number; ago_title: string; ago_private: Flag };
};

type AudienceParams = {
  user_id: number;
  sourceFrom: 'Profil' | 'notification' | 'Profil/block' | 'oneToOneProfil/block';
  user_username?: string;
  prof_picture?: string | null;
  user_verified?: Flag;
  user_gold?: Flag;
  user_match_value?: number;
} & Names &
  Badges;

type AudienceOf = { user_id: number; user: Names };
type AgoraPeople = { ago_id: number; ago_title: string; ago_picture: string | null };

/** The tabs of screens with top tabs. They open with their screen. */
type TopTabParams = {
  OpinionRandom: undefined;
  OpinionRecent: { reload?: boolean } | undefined;
  OpinionViral: undefined;
  AudienceBuddy: undefined;
  AudienceFan: undefined;
  AudienceFanOf: undefined;
  AudienceReceived: undefined;
  AudienceSent: undefined;
  AudienceBlocked: undefined;
  AudienceMuted: undefined;
  Members: undefined;
  Pending: undefined;
  PeopleSearch: undefined;
  OpinionSearch: undefined;
  AgoraSearch: undefined;
  PageSearch: undefined;
};

/** The parameters of each screen. Ids from mentions and links are strings, which the screen converts to numbers. */
type ScreenParams = {
  Home: { reload?: boolean } | undefined; // true refreshes the feed
  PublicTabStack: undefined;
  Public: undefined;
  ViewOpinion: { sond_id: number; sourceFrom?: OpinionSource; id_ago?: string }; // only links set `id_ago`
  ViewOpinionVideo: {
    sond_video: string;
    sond_duration?: number; // seconds
    sond_thumbnail?: string | null;
    sond_width?: number | null;
    sond_height?: number | null;
    sond_size?: number | null;
    sond_extension?: string | null;
  };
  ClipsStack: undefined;
  OpinionClips: undefined;
  OpinionClipsProfil: { user_id: number; prof_picture?: string | null } & Names;
  Bookmark: undefined;
  ScheduleOpinion: undefined;
  ShareOpinion: undefined;
  Opinion: ComposerParams | undefined;

  Profil: { user_id: number | string } & Names;
  ProfilUserName: { user_username: string }; // links of notifications put a user_id there
  ProfilEdit: undefined;
  ProfileBadge: { sourceFrom?: 'Home' } | undefined; // 'Home': after sign-up, without a back button
  ProfilQRCode: { userInfo: Pick<User, 'user_id' | 'user_surname' | 'user_name' | 'user_username'> };

  Audience: AudienceParams;
  AudienceAllBuddies: AudienceOf;
  AudienceAllFans: AudienceOf;
  AudienceAllFansOf: AudienceOf;
  BuddyYouMayKnow: undefined;
  PeopleWhoMatchYou: undefined;

  OneToOne: { reload?: boolean } | undefined;
  OneToOneMessage: {
    user_to_tchat_with_id: number;
    user_to_tchat_with?: Partial<ChatPartner> | null;
    user_last_activity?: string | null;
  };
  OneToOneProfil: { user_to_tchat_with_id: number } & Partial<ChatPartner>;
  MessageVideo: {
    video_uri: string;
    video_height: number;
    video_thumbnail?: string | null;
    video_duration?: number | null; // above 1000 it is in milliseconds
  };

  Agora: undefined;
  DetailAgora: { ago_id: number | string; ago_title?: string };
  AgoraMembers: AgoraPeople & { memberCount: number; pendingCount: number };
  MembersListAgora: AgoraPeople;
  InvitationReceived: { ago_id: number };

  StoryDetails: { story: StoryAuthor; storiesList?: StoryAuthor[] };
  StorySearch: { story_id?: number } | undefined; // without an id it loads nothing: it is only the first screen of a stack opened by a link
  CreateStory: undefined;

  Search: { text?: string | null; source?: 'header' | 'Hashtag'; screen?: 'OpinionSearch' } | undefined; // `screen`: the tab
  SearchBadge: undefined;
  SearchCategory: undefined;

  ProfileBalance: { isAfterTopUp?: boolean } | undefined;
  TransactionDetails: { transac_id: number };
  BuyCoins: {
    price_id: number;
    amount: number | string; // US$
    coins?: number;
    transaction_type: 'Reload';
    payment_method: TransactionMethod;
  };
  ConfirmPaymentMTN: TopUp;
  ConfirmPaymentMoov: TopUp;
  ConfirmPaymentOrange: TopUp;
  ConfirmPaymentKessamo: TopUp;

  Sponsoring: { sond_id: number };
  SponsoringReport: { sond_id: number; sond_views: number };
  OpinionStats: { sond_id: number; votes_count: number };
  Statistics: undefined;

  CreatePage: undefined;
  AdminRequests: undefined;
  AddAccount: undefined;
  PageSetting: { user_id: number };
  AddAdminPage: { user_id: number };

  ProfilParam: undefined;
  ProfilAccountInfo: undefined;
  ProfilAccountSecurity: undefined;
  ProfilDeletionType: undefined;
  ProfilAccountHaked: undefined;
  ProfilAccountDelete: { typeSelected: 0 | 1 } | undefined; // 1 deletes, 0 deactivates
  VerificationRequest: undefined;
  About: undefined;

  Notifications: undefined;

  Login: undefined;
  Register: undefined;
  CreateAccount: undefined;
  Forgot: undefined;
  ConfirmPassword: { route?: string } | undefined; // confirms the email address, by a mailed code
};

type InStack = NavigatorScreenParams<ScreenParams & TopTabParams>;

export type RouteParams = ScreenParams &
  TopTabParams & {
    HomeStack: InStack | undefined;
    PublicStack: InStack | { sourceFrom?: 'AppStack' } | undefined;
    OneToOneStack: InStack | { reload?: boolean } | undefined;
    OpinionStack: undefined;
    AgoraStack: InStack | undefined;
  };

export type RouteName = keyof RouteParams;
/** A screen that can be opened directly, unlike a tab inside it. */
export type ScreenName = keyof ScreenParams;
