import type { BadgeFamily } from '../records/profile';
import { color } from '../theme/color';
import type { Person } from './person';

/** As the back end computed it: the app never does. */
export const matchText = ({ user_match_value }: Pick<Person, 'user_match_value'>) => `${user_match_value || 0}%`;

export function matchColor({ user_match_value }: Pick<Person, 'user_match_value'>): string {
  const percent = Number(user_match_value) || 0;
  if (percent < 40) return 'red';
  if (percent < 60) return '#f0ad4e';
  return percent <= 80 ? '#90EE90' : color.success;
}

export const hasSameBadge = (family: BadgeFamily, one: Person, other: Person) =>
  (one[family] || null) === (other[family] || null);
