/*
 * Holds the order as the form edits it, its price, and its translation into the server's request.
 * The form has at most one gender and one badge per family, but the request takes lists, so single
 * choices are wrapped on the way out.
 */
import type { Country } from '@/core/records/app';
import type { BadgeFamily } from '@/core/records/profile';
import type { GenderCode, SponsoringRequest } from '@/core/records/sponsoring';

/** The number of views and their audience. Filters that aren't set include everybody. */
export type Order = {
  views: number;
  ageFrom: number;
  ageTo: number;
  gender?: GenderCode;
  countries: Country[];
  badges: Partial<Record<BadgeFamily, string>>;
};

/** Views are sold in lots. */
export const VIEWS_PER_LOT = 1000;
const COINS_PER_LOT = 40;
export const [MIN_AGE, MAX_AGE] = [18, 100];

export const defaultOrder: Order = {
  views: VIEWS_PER_LOT,
  ageFrom: MIN_AGE,
  ageTo: MAX_AGE,
  countries: [],
  badges: {},
};

/**
 * One lot of 1000 views costs 40 coins, so 3000 views cost 3 * 40 = 120. Nothing is rounded, so
 * `views` should be a multiple of the lot.
 */
export const priceOf = (views: number) => (views / VIEWS_PER_LOT) * COINS_PER_LOT;

/**
 * An unset filter becomes an empty list, a choice a list of one.
 */
const toList = <Value>(choice: Value | undefined) => (choice ? [choice] : []);

export function sponsoringRequest(sond_id: number, order: Order): SponsoringRequest {
  const { views, gender, countries, badges, ageFrom, ageTo } = order;
  return {
    sponsor_opinion_id: sond_id,
    sponsor_targeted_views: views,
    sponsor_targeted_genders: toList(gender),
    sponsor_targeted_countries: countries.map(({ ip_country_name }) => ip_country_name),
    sponsor_targeted_goal_badges: toList(badges.user_badge_goal),
    sponsor_targeted_business_badges: toList(badges.user_badge_business),
    sponsor_targeted_hobby_badges: toList(badges.user_badge_hobby),
    sponsor_targeted_food_badges: toList(badges.user_badge_food),
    sponsor_targeted_color_badges: toList(badges.user_badge_color),
    sponsor_targeted_age_from: ageFrom,
    sponsor_targeted_age_to: ageTo,
  };
}
