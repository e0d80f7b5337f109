import type { Language } from '@/i18n/texts';
import { FIRST_START } from '@/platform/keyValueStore';
import { isUser } from '../api/checks';
import type { AgoraRecord } from '../records/agoras';
import type { AppSetting, Country } from '../records/app';
import type { BuddySuggestion, BuddyToKnow } from '../records/audience';
import type { CountryChoice } from '../records/auth';
import type { ChatPartner, ChatViewMessage } from '../records/chat';
import type { FeedSnapshot, NewestSeen, OpinionDuration } from '../records/opinions';
import type { PageCategory } from '../records/pages';
import type { MentionBuddy, User } from '../records/profile';
import type { DraftPlace, SavedDraft, Unsent } from '../records/publishing';
import type { UserSettings } from '../records/settings';
import type { Story, StoryAuthor } from '../records/stories';
import type { GiftType, PendingPayment, StartedPayment } from '../records/wallet';
import {
  beginUpToDate,
  clearAccountStorage,
  clearStorage,
  isRecord,
  isRows,
  perDevice,
  evictable,
  evictableEach,
  storedChoice,
  storedFlag,
  storedNumber,
  storedRecord,
  storedRows,
  storedText,
  unfinished,
  unfinishedEach,
} from './stored';

export { clearAccountStorage, clearStorage };

const storedFeed = (key: string) =>
  evictable(
    storedRecord<FeedSnapshot>(
      key,
      (value) =>
        isRecord(value) &&
        Array.isArray(value.pageParams) &&
        Array.isArray(value.pages) &&
        value.pages.every((page) => isRecord(page) && isRows(page.data)),
    ),
  );

/** Everything that the app keeps in the key-value store. It ends with the session, unless its key says otherwise. */
export const storage = {
  isFirstStart: perDevice(storedFlag(FIRST_START)),
  /** Address of the back end in place of the built-in one; empty = none. */
  fallbackBaseApi: perDevice(storedText('fallback_base_api')),
  /** For translations and places. */
  serviceKey: perDevice(storedText('bzypva_loqdgcpky_vbu_vsc')),
  /** Changed by `changeLanguage` alone. */
  userLangSession: perDevice(storedChoice<Language>('user_lang_session', 'fr', 'en')),
  /** Absent = as the phone. */
  appTheme: perDevice(storedChoice('app-theme', 'light', 'dark')),
  /** By how many milliseconds the back end's clock is ahead of the phone's, as the latest chat message told. */
  clockGap: perDevice(storedNumber('clock_gap')),
  /** Link of a tapped push that is not opened yet; empty = none. */
  notificationDeeplink: storedText('notification.deeplink'),
  /** Flipped at each consent: only the change counts. */
  permissionIsAvailable: storedFlag('permission_is_available'),

  /** The signed-in user, written by the session at each UPDATE_PROFILE. All that is unfinished here is theirs. */
  user: storedRecord<User>('user', isUser),
  buddies: evictable(storedRows<MentionBuddy>('buddies')),
  agoras: evictable(storedRows<AgoraRecord>('agoras')),
  opinionSetting: storedRecord<AppSetting>('OPINION_SETTING'),
  opinionDuration: storedRows<OpinionDuration>('OPINION_DURATION'),
  countryList: storedRows<Country>('COUNTRY_LIST'),
  giftsPrice: storedRows<GiftType>('GIFTS_PRICE'),
  /** Coins as last told by the back end; absent = not known. Written by `core/coins` alone. */
  userBalance: storedNumber('USER_BALANCE'),
  /** Reactions received. */
  userLikes: storedNumber('USER_LIKES'),
  userSettings: storedRecord<UserSettings>('user-settings'),

  /** Everybody with stories. */
  stories: evictable(storedRows<StoryAuthor>('stories')),
  /** The signed-in user with the own stories. */
  userStories: evictable(storedRecord<StoryAuthor>('user-stories')),
  /** Own stories already opened. */
  userStoriesView: storedRows<Story>('user-stories-view'),
  /** Absent = public. */
  privacyStory: storedFlag('privacy-story'),

  homeOpinionsCache: storedFeed('home_opinions_cache'),
  randomOrForYouOpinionsCache: storedFeed('random_or_for_you_opinions_cache'),
  recentsOpinionsCache: storedFeed('recents_opinions_cache'),
  viralsOpinionsCache: storedFeed('virals_opinions_cache'),
  /** True = the feed reloads. */
  refreshForYouState: storedFlag('refresh-for-you-state'),
  refreshViralState: storedFlag('refresh-viral-state'),
  /** Marks of the newest opinion seen; empty = none. */
  lastOpinionsSondCreatedAtHome: storedText('last_opinions_sond_created_at_home'),
  lastOpinionsSondCreatedAtRecent: storedText('last_opinions_sond_created_at_recent'),
  lastOpinionsSondCreatedAtAgora: storedRecord<{ ago_id: number; sond_created_at?: NewestSeen }>(
    'last_opinions_sond_created_at_agora',
  ),

  /** The new opinion that is being written in a place. Absent = none. */
  opinionDraft: unfinishedEach(/^opinion_draft_/, (place: DraftPlace) =>
    storedRecord<SavedDraft>(`opinion_draft_${place}`),
  ),
  /** The caption of one that an older version has left. */
  cacheSondCaption: unfinished(storedText('cache_sond_caption')),
  /** Opinions, stories, comments and pictures on their way, oldest first. Written by `publishing/outbox` alone. */
  unsentPublications: unfinished(storedRows<Unsent>('unsent_publications')),
  /** What was searched, oldest first. */
  search: storedRows<{ title: string }>('search'),
  categoriesPage: storedRows<PageCategory>('categories_page'),
  editProfileCountriesList: storedRows<CountryChoice>('edit-profile-countries-list'),

  mutedNumber: storedNumber('muted_number'),
  /** People taken off the suggestions. */
  buddiesToKnowMuted: storedRows<BuddySuggestion>('buddies_to_know_muted'),
  /** The room that they last took on Home. */
  suggestionsHeight: storedNumber('suggestions_height'),
  buddiesYouMayKnow: evictable(storedRows<BuddyToKnow>('buddies-you-may-know')),

  /** Newest first, without pending ones. */
  chatMessages: evictableEach(/_buddy_\d+_messages$/, (me: number, partner: number) =>
    storedRows<ChatViewMessage>(`user_${me}_to_buddy_${partner}_messages`),
  ),
  chatPendingMessages: unfinishedEach(/_pending_messages$/, (me: number, partner: number) =>
    storedRows<ChatViewMessage>(`user_${me}_to_buddy_${partner}_pending_messages`),
  ),
  chatPartner: (me: number, partner: number) => storedRecord<ChatPartner>(`user_${me}_to_tchat_buddy_${partner}`),
  /** Address of a still made on the phone. */
  videoPreview: (address: string) => storedText(`video_preview_${address.replaceAll('\\', '%5C')}`),

  lastMtnTransaction: unfinished(storedRecord<PendingPayment>('LAST_MTN_TRANSACTION')),
  lastMoovTransaction: unfinished(storedRecord<PendingPayment>('LAST_MOOV_TRANSACTION')),
  lastOrangeTransaction: unfinished(storedRecord<PendingPayment>('LAST_ORANGE_TRANSACTION')),
  lastKessamoTransaction: unfinished(storedRecord<PendingPayment>('LAST_KESSAMO_TRANSACTION')),
  /** Takes the room that the answer to a charge will need. */
  roomForPayment: storedText('ROOM_FOR_PAYMENT'),
  /** Cancelled before they were settled, or paid and refused by the back end: their operator is free again. */
  cancelledTransactions: unfinished(storedRows<StartedPayment>('CANCELLED_TRANSACTIONS')),
};

beginUpToDate();
