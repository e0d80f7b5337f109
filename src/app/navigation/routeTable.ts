import type { ComponentType } from 'react';
import { DetailAgora } from '@/agoras/detail/DetailAgora';
import { AgoraMembers } from '@/agoras/members/AgoraMembers';
import { InvitationReceived } from '@/agoras/members/InvitationReceived';
import { MembersListAgora } from '@/agoras/members/MembersListAgora';
import { Agora } from '@/agoras/tab/Agora';
import { Audience } from '@/audience/lists/Audience';
import { AudienceAllBuddies, AudienceAllFans, AudienceAllFansOf } from '@/audience/lists/AudienceAll';
import { BuddyYoyMayKnow } from '@/audience/suggestions/BuddyYoyMayKnow';
import { PeopleWhoMatchYou } from '@/audience/suggestions/PeopleWhoMatchYou';
import { MessageVideo } from '@/chat/bubbles/MessageVideo';
import { OneToOne } from '@/chat/list/OneToOne';
import { OneToOneProfil } from '@/chat/partner/OneToOneProfil';
import { OneToOneMessage } from '@/chat/thread/OneToOneMessage';
import type { RouteName, RouteParams, ScreenName } from '@/core/navigation/routes';
import { Notifications } from '@/notifications/Notifications';
import { Opinion } from '@/opinion/composer/Opinion';
import { Bookmark } from '@/opinion/feeds/Bookmark';
import { ClipsStack } from '@/opinion/feeds/clips/ClipsStack';
import { OpinionClips } from '@/opinion/feeds/clips/OpinionClips';
import { OpinionClipsProfil } from '@/opinion/feeds/clips/OpinionClipsProfil';
import { ViewOpinion } from '@/opinion/feeds/detail/ViewOpinion';
import { ViewOpinionVideo } from '@/opinion/feeds/detail/ViewOpinionVideo';
import { Home } from '@/opinion/feeds/Home';
import { Public } from '@/opinion/feeds/Public';
import { PublicTabStack } from '@/opinion/feeds/PublicTabStack';
import { ScheduleOpinion } from '@/opinion/feeds/ScheduleOpinion';
import { ShareOpinion } from '@/opinion/sharing/ShareOpinion';
import { AddAccount } from '@/pages/accounts/AddAccount';
import { AddAdminPage } from '@/pages/admins/AddAdminPage';
import { AdminRequests } from '@/pages/admins/AdminRequests';
import { PageSetting } from '@/pages/admins/PageSetting';
import { CreatePage } from '@/pages/creation/CreatePage';
import { ProfileBadge } from '@/profile/badges/ProfileBadge';
import { ProfilEdit } from '@/profile/edit/ProfilEdit';
import { ProfilUserName } from '@/profile/ProfilUserName';
import { ProfilQRCode } from '@/profile/qr/ProfilQRCode';
import { Profil } from '@/profile/screen/Profil';
import { SearchBadge } from '@/search/forms/SearchBadge';
import { SearchCategory } from '@/search/forms/SearchCategory';
import { Search } from '@/search/Search';
import { About } from '@/settings/About';
import { ProfilAccountDelete } from '@/settings/account/ProfilAccountDelete';
import { ProfilAccountHaked } from '@/settings/account/ProfilAccountHaked';
import { ProfilAccountInfo } from '@/settings/account/ProfilAccountInfo';
import { ProfilAccountSecurity } from '@/settings/account/ProfilAccountSecurity';
import { ProfilDeletionType } from '@/settings/account/ProfilDeletionType';
import { ProfilParam } from '@/settings/hub/ProfilParam';
import { VerificationRequest } from '@/settings/verification/VerificationRequest';
import { Sponsoring } from '@/sponsoring/order/Sponsoring';
import { OpinionStats } from '@/sponsoring/poll/OpinionStats';
import { SponsoringReport } from '@/sponsoring/report/SponsoringReport';
import { Statistics } from '@/sponsoring/statistics/Statistics';
import { CreateStory } from '@/stories/creation/CreateStory';
import { StoryDetails } from '@/stories/viewer/StoryDetails';
import { StorySearch } from '@/stories/viewer/StorySearch';
import { BuyCoins } from '@/wallet/buying/BuyCoins';
import { ConfirmPaymentKessamo } from '@/wallet/buying/ConfirmPaymentKessamo';
import { ConfirmPaymentMoov } from '@/wallet/buying/ConfirmPaymentMoov';
import { ConfirmPaymentMTN } from '@/wallet/buying/ConfirmPaymentMTN';
import { ConfirmPaymentOrange } from '@/wallet/buying/ConfirmPaymentOrange';
import { ProfileBalance } from '@/wallet/history/ProfileBalance';
import { TransactionDetails } from '@/wallet/history/TransactionDetails';

/**
 * Use a screen's component only inside its function. Then its code is loaded when the screen is first opened, since
 * Metro delays each import until its first use (`inlineRequires`).
 */
export type Screens = { [Name in RouteName]?: () => ComponentType };
export type InitialParams = { [Name in RouteName]?: Partial<RouteParams[Name]> };

type InOneStack = 'Home' | 'PeopleWhoMatchYou' | 'CreateStory' | 'Public' | 'PublicTabStack' | 'Agora';
type SignedOut = 'Login' | 'Register' | 'CreateAccount' | 'Forgot' | 'ConfirmPassword';

/** The screens that other screens can open. Every stack contains them, so that "back" leads to the previous screen. */
export const inAllStacks: Record<Exclude<ScreenName, InOneStack | SignedOut>, () => ComponentType> = {
  Notifications: () => Notifications,
  About: () => About,
  Opinion: () => Opinion,
  ViewOpinion: () => ViewOpinion,
  ViewOpinionVideo: () => ViewOpinionVideo,
  Bookmark: () => Bookmark,
  ScheduleOpinion: () => ScheduleOpinion,
  ClipsStack: () => ClipsStack,
  OpinionClips: () => OpinionClips,
  OpinionClipsProfil: () => OpinionClipsProfil,
  ShareOpinion: () => ShareOpinion,
  Profil: () => Profil,
  ProfilUserName: () => ProfilUserName,
  ProfilEdit: () => ProfilEdit,
  ProfileBadge: () => ProfileBadge,
  ProfilQRCode: () => ProfilQRCode,
  Audience: () => Audience,
  AudienceAllBuddies: () => AudienceAllBuddies,
  AudienceAllFans: () => AudienceAllFans,
  AudienceAllFansOf: () => AudienceAllFansOf,
  BuddyYouMayKnow: () => BuddyYoyMayKnow,
  OneToOne: () => OneToOne,
  OneToOneMessage: () => OneToOneMessage,
  OneToOneProfil: () => OneToOneProfil,
  MessageVideo: () => MessageVideo,
  DetailAgora: () => DetailAgora,
  AgoraMembers: () => AgoraMembers,
  MembersListAgora: () => MembersListAgora,
  InvitationReceived: () => InvitationReceived,
  StoryDetails: () => StoryDetails,
  StorySearch: () => StorySearch,
  Search: () => Search,
  SearchBadge: () => SearchBadge,
  SearchCategory: () => SearchCategory,
  ProfileBalance: () => ProfileBalance,
  TransactionDetails: () => TransactionDetails,
  BuyCoins: () => BuyCoins,
  ConfirmPaymentMTN: () => ConfirmPaymentMTN,
  ConfirmPaymentMoov: () => ConfirmPaymentMoov,
  ConfirmPaymentOrange: () => ConfirmPaymentOrange,
  ConfirmPaymentKessamo: () => ConfirmPaymentKessamo,
  OpinionStats: () => OpinionStats,
  Sponsoring: () => Sponsoring,
  SponsoringReport: () => SponsoringReport,
  Statistics: () => Statistics,
  CreatePage: () => CreatePage,
  PageSetting: () => PageSetting,
  AddAdminPage: () => AddAdminPage,
  AdminRequests: () => AdminRequests,
  AddAccount: () => AddAccount,
  ProfilParam: () => ProfilParam,
  ProfilAccountInfo: () => ProfilAccountInfo,
  ProfilAccountSecurity: () => ProfilAccountSecurity,
  ProfilAccountDelete: () => ProfilAccountDelete,
  ProfilAccountHaked: () => ProfilAccountHaked,
  ProfilDeletionType: () => ProfilDeletionType,
  VerificationRequest: () => VerificationRequest,
};

export const homeScreens: Screens = {
  Home: () => Home,
  PeopleWhoMatchYou: () => PeopleWhoMatchYou,
  CreateStory: () => CreateStory,
  ...inAllStacks,
};

export const publicScreens: Screens = { Public: () => Public, PublicTabStack: () => PublicTabStack, ...inAllStacks };

export const agoraScreens: Screens = { Agora: () => Agora, ...inAllStacks };
