import type { BadgeFamily } from './profile';

/** `A`: another gender. */
export type GenderCode = 'M' | 'F' | 'A';

/** An empty list means everybody. The server calculates the price. */
export type SponsoringRequest = {
  sponsor_opinion_id: number;
  sponsor_targeted_views: number;
  sponsor_targeted_genders: GenderCode[];
  /** The names, not the ids. */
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
  /** The views that the sponsoring has brought so far. */
  sponsoring_total_views: number;
  sponsoring_remaining_views: number;
  sponsoring_remaining_coins: number | string;
};

type ViewShare = {
  /** The views from this country or gender. */
  views_count: number;
  /** The views from all countries or genders. */
  total_views: number;
};

export type CountryViews = ViewShare & { country_name: string };

/** `gender`: the displayed name, in the viewer's language. */
export type GenderViews = ViewShare & { gender: string };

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
  /** With its sign. */
  variation: number;
};

export type AudienceStatsAnswer = { data: AudienceGenderRow[] };

/** Only the array of the requested type exists. It always has one element. */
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

/** The result of one choice of a poll. */
export type PollResult = {
  opt_libelle: string;
  votes: number;
  pourcentage: number;
  /** The votes for all choices. Only the report on all voters has this field. */
  total_votes?: number;
};

/** In the order of the poll's choices. */
export type StatisticsDataset = PollResult[];
