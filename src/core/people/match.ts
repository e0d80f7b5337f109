import type { BadgeFamily } from '../records/profile';
import { color } from '../theme/color';
import type { Person } from './person';

/** The match percentage, which the server computes. */
export const matchText = ({ user_match_value }: Pick<Person, 'user_match_value'>) => `${user_match_value || 0}%`;

export function matchColor({ user_match_value }: Pick<Person, 'user_match_value'>): string {
  const percent = Number(user_match_value) || 0;
  if (percent < 40) return 'red';
  if (percent < 60) return '#f0ad4e';
  return percent <= 80 ? '#90EE90' : color.success;
}

export const hasSameBadge = (family: BadgeFamily, a: Person, b: Person) => (a[family] || null) === (b[family] || null);
