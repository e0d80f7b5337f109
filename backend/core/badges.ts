import type { BadgeFamily } from '@/core/records/profile';

/** The badges of each family. */
export const BADGES = {
  user_badge_goal: [
    'love',
    'god',
    'money',
    'power',
    'fame',
    'family',
    'humanitarian',
    'patriot',
    'peace',
    'lgbt',
    'freedom',
    'save-planet',
  ],
  user_badge_business: [
    'technology',
    'finance',
    'arts',
    'health',
    'food_industry',
    'education',
    'law',
    'catering',
    'communication',
    'services',
    'pro-athlete',
    'agriculture',
  ],
  user_badge_hobby: [
    'travel',
    'sport',
    'music',
    'video-game',
    'cinema',
    'night_life',
    'community_life',
    'art',
    'gardening',
    'hiking',
    'hunting',
    'fishing',
  ],
  user_badge_food: [
    'vegetarian',
    'meat',
    'fish',
    'bread',
    'cake',
    'pasta',
    'soup',
    'sea_food',
    'cereal',
    'dairy',
    'rice',
    'wild-meat',
  ],
  user_badge_color: [
    'red',
    'blue',
    'green',
    'yellow',
    'orange',
    'black',
    'white',
    'purple',
    'pink',
    'brown',
    'grey',
    'beige',
  ],
} as const satisfies Record<BadgeFamily, readonly string[]>;

export const BADGE_FAMILIES = Object.keys(BADGES) as BadgeFamily[];

export function isBadge(family: BadgeFamily, value: string | null): boolean {
  return BADGES[family].some((badge) => badge === value);
}
