import type { RouteName } from './routes';

/** Screens that are shown without the tab bar. */
export const fullScreenRoutes: ReadonlySet<string> = new Set<RouteName>([
  'ViewOpinionVideo',
  'ClipsStack',
  'OpinionClipsProfil',
  'Opinion',
  'OpinionStack', // before it has told that it shows the composer
  'ProfileBadge',
  'ProfilQRCode',
  'BuddyYouMayKnow',
  'PeopleWhoMatchYou',
  'OneToOneMessage',
  'MessageVideo',
  'StoryDetails',
  'StorySearch',
  'CreateStory',
  'ProfileBalance',
  'Sponsoring',
  'SponsoringReport',
  'OpinionStats',
  'Statistics',
  'CreatePage',
  'AdminRequests',
  'AddAccount',
  'PageSetting',
  'AddAdminPage',
]);
