import { randomBytes } from 'node:crypto';
import type { Country } from '@/core/records/app';
import type { SignupCountry } from '@/core/records/auth';
import type { PageCategory } from '@/core/records/pages';
import type { GiftType, TransactionMethod } from '@/core/records/wallet';
import { Clock } from './core/Clock';
import type { LiveChannel } from './core/LiveChannel';
import type { Media } from './core/Media';
import { Pairs } from './core/Pairs';
import type { Rule } from './core/rules';
import { Table } from './core/Table';
import type { StoredMail, StoredNotification, StoredPush } from './rows/notifications';
import type {
  StoredAttachment,
  StoredComment,
  StoredOpinion,
  StoredOption,
  StoredReaction,
  StoredShare,
  StoredSponsoring,
  StoredView,
  StoredVote,
} from './rows/opinions';
import type { StoredBuddy, StoredModeration, StoredReport, StoredUser, StoredVerification } from './rows/people';
import type { StoredAgora, StoredMembership, StoredMessage, StoredStory } from './rows/chatsAgorasStories';
import type { StoredGift, StoredPayment, StoredTransaction } from './rows/wallet';

/** All stored data. The rows are independent of the viewer; `views/` turns them into the records of the API. */
export class State {
  readonly clock = new Clock();

  // The numbers are the first ids.
  readonly users = new Table<StoredUser, 'user_id'>('user_id', 1);
  readonly buddies = new Table<StoredBuddy, 'budd_id'>('budd_id', 1);
  readonly moderations = new Table<StoredModeration, 'up_id'>('up_id', 901);
  readonly verifications = new Table<StoredVerification, 'verif_id'>('verif_id', 1);
  readonly reports = new Table<StoredReport, 'report_id'>('report_id', 1);

  readonly opinions = new Table<StoredOpinion, 'sond_id'>('sond_id', 1001);
  readonly attachments = new Table<StoredAttachment, 'attach_id'>('attach_id', 30001);
  readonly options = new Table<StoredOption, 'opt_id'>('opt_id', 4001);
  readonly votes = new Table<StoredVote, 'vote_id'>('vote_id', 60001);
  readonly reactions = new Table<StoredReaction, 'sout_id'>('sout_id', 70001);
  readonly comments = new Table<StoredComment, 'com_id'>('com_id', 20001);
  readonly shares = new Table<StoredShare, 'share_id'>('share_id', 1);
  readonly views = new Table<StoredView, 'view_id'>('view_id', 1);
  readonly sponsorings = new Table<StoredSponsoring, 'sponsor_id'>('sponsor_id', 1);

  readonly messages = new Table<StoredMessage, 'chat_messages_id'>('chat_messages_id', 50001);
  readonly agoras = new Table<StoredAgora, 'ago_id'>('ago_id', 301);
  readonly memberships = new Table<StoredMembership, 'agm_id'>('agm_id', 1);
  readonly stories = new Table<StoredStory, 'story_id'>('story_id', 8001);

  readonly transactions = new Table<StoredTransaction, 'transac_id'>('transac_id', 9001);
  /** The payments at the payment service. */
  readonly payments = new Table<StoredPayment, 'payment_id'>('payment_id', 7001);
  readonly gifts = new Table<StoredGift, 'recom_id'>('recom_id', 1);
  readonly notifications = new Table<StoredNotification, 'notif_id'>('notif_id', 80001);

  /** fan → followed user. */
  readonly fans = new Pairs(this.clock);
  /** blocker → blocked. */
  readonly blocks = new Pairs(this.clock);
  /** user → muted author. */
  readonly mutes = new Pairs(this.clock);
  /** user → `sond_id`. */
  readonly mutedOpinions = new Pairs(this.clock);
  /** user → `sond_id`. */
  readonly bookmarks = new Pairs(this.clock);
  /** user → `ago_id` that is no longer suggested. */
  readonly mutedAgoras = new Pairs(this.clock);
  /** user → partner. */
  readonly mutedChats = new Pairs(this.clock);
  /** user → author whose stories are hidden. */
  readonly mutedStories = new Pairs(this.clock);
  /** user → `story_id`. */
  readonly storyViews = new Pairs(this.clock);

  countries: Country[] = [];
  signupCountries: SignupCountry[] = [];
  pageCategories: PageCategory[] = [];
  giftTypes: GiftType[] = [];
  paymentMethods: TransactionMethod[] = [];

  readonly mails: StoredMail[] = [];
  readonly pushes: StoredPush[] = [];
  /** The latest address that each kind of code was mailed to. The codes themselves are the same for all users. */
  readonly mailed: { address: string | null; password: string | null } = { address: null, password: null };

  /** Bearer → `user_id`. */
  readonly tokens = new Map<string, number>();

  /** Delays and failures for the next calls, set by tests. */
  readonly rules: Rule[] = [];

  readonly live: LiveChannel;
  readonly media: Media;
  /** Discards this state and creates a new one from the seed data. */
  readonly reset: () => void;

  constructor({ live, media, reset }: Pick<State, 'live' | 'media' | 'reset'>) {
    this.live = live;
    this.media = media;
    this.reset = reset;
  }

  /** Creates a new token for the account. Its earlier tokens stay valid. */
  signIn(user: StoredUser): string {
    const token = randomBytes(24).toString('hex');
    this.tokens.set(token, user.user_id);
    return token;
  }

  endTokens(user: StoredUser): void {
    for (const [token, id] of this.tokens) if (id === user.user_id) this.tokens.delete(token);
  }

  close(): void {
    this.clock.stop();
  }
}
