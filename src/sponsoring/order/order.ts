import type { Country } from '@/core/records/app';
import type { BadgeFamily } from '@/core/records/profile';
import type { GenderCode, SponsoringRequest } from '@/core/records/sponsoring';

/** How many views are bought, and from whom. What is not chosen stands for everybody. */
export type Order = {
  views: number;
  ageFrom: number;
  ageTo: number;
  gender?: GenderCode;
  countries: Country[];
  badges: Partial<Record<BadgeFamily, string>>;
};

/** Views are sold by the lot. */
export const LOT = 1000;
const COINS_A_LOT = 40;
export const [YOUNGEST, OLDEST] = [18, 100];

export const firstOrder: Order = { views: LOT, ageFrom: YOUNGEST, ageTo: OLDEST, countries: [], badges: {} };

export const priceOf = (views: number) => (views / LOT) * COINS_A_LOT;

const listed = <Value>(choice: Value | undefined) => (choice ? [choice] : []);

export function sponsoringRequest(sond_id: number, order: Order): SponsoringRequest {
  const { views, gender, countries, badges, ageFrom, ageTo } = order;
  return {
    sponsor_opinion_id: sond_id,
    sponsor_targeted_views: views,
    sponsor_targeted_genders: listed(gender),
    sponsor_targeted_countries: countries.map(({ ip_country_name }) => ip_country_name),
    sponsor_targeted_goal_badges: listed(badges.user_badge_goal),
    sponsor_targeted_business_badges: listed(badges.user_badge_business),
    sponsor_targeted_hobby_badges: listed(badges.user_badge_hobby),
    sponsor_targeted_food_badges: listed(badges.user_badge_food),
    sponsor_targeted_color_badges: listed(badges.user_badge_color),
    sponsor_targeted_age_from: ageFrom,
    sponsor_targeted_age_to: ageTo,
  };
}
