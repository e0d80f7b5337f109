import type { BadgeFamily } from './profile';

export type GenderCode = 'M' | 'F' | 'A';

/** An empty list stands for everybody. The back end works out the price. */
export type SponsoringRequest = {
  sponsor_opinion_id: number;
  sponsor_targeted_views: number;
  sponsor_targeted_genders: GenderCode[];
  /** Names, not ids. */
  sponsor_targeted_countries: string[];
  sponsor_targeted_goal_badges: string[];
  sponsor_targeted_business_badges: string[];
  sponsor_targeted_hobby_badges: string[];
  sponsor_targeted_food_badges: string[];
  sponsor_targeted_color_badges: string[];
  sponsor_targeted_age_from: number;
  sponsor_targeted_age_to: number;
};

export type SponsoringSummary = {
  /** Brought so far. */
  sponsoring_total_views: number;
  sponsoring_remaining_views: number;
  sponsoring_remaining_coins: number | string;
};

export type CountryViews = { country_name: string; views_count: number; total_views: number };

/** `gender` is a name to show, in the viewer's language. */
export type GenderViews = { gender: string; views_count: number; total_views: number };

/** `badge_value` may be `N/A`. */
export type BadgeViews = { badge_type: BadgeFamily; badge_value: string; views_count: number; pourcentage: number };

export type AudienceType = 'all' | 'fans' | 'buddies';
export type Periodicity = 'ALL_TIME' | 'DAY' | 'WEEK' | 'MONTH' | 'YEAR';
export type EngagementType = 'views' | 'likes' | 'shares' | 'comments' | 'suggestions' | 'votes';

export type AudienceGenderRow = {
  gender: string;
  users: number;
  total_users: number;
  pourcentage: number;
  /** Signed. */
  variation: number;
};

export type AudienceStatsAnswer = { data: AudienceGenderRow[] };

/** Only the array of the type asked for is there, always with one element. */
export type EngagementPeriodRow = {
  date_debut_periode: string;
  date_fin_periode: string;
  views?: [{ total_views: number }];
  likes?: [{ total_likes: number }];
  shares?: [{ total_shares: number }];
  comments?: [{ total_comments: number }];
  suggestions?: [{ total_suggestions: number }];
  votes?: [{ votes: number }];
};

/** One choice of a poll. */
export type PollResult = {
  opt_libelle: string;
  votes: number;
  pourcentage: number;
  /** Only in the report over all voters; 0 = no report. */
  total_votes?: number;
};

/** In the poll's order. */
export type StatisticsDataset = PollResult[];
