import { type Badge, useLocalData } from '@/core/people/badges';
import type { BadgeFamily } from '@/core/records/profile';

/** The named values of each family. */
export function useBadges(): Record<BadgeFamily, Badge[]> {
  const { goal_data, business_data, hobby_data, food_data, color_data } = useLocalData();
  return {
    user_badge_goal: goal_data,
    user_badge_business: business_data,
    user_badge_hobby: hobby_data,
    user_badge_food: food_data,
    user_badge_color: color_data,
  };
}
