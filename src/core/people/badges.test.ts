import { renderHook } from '@testing-library/react-native';
import { changeLanguage } from '@/i18n/i18n';
import type { BadgeFamily } from '../records/profile';
import { badgePictures } from '../ui/pictureSets';
import { badgeFamilies, badgeIcon, useBadgesOf } from './badges';

it.each<[BadgeFamily, string | null | undefined, unknown]>([
  ['user_badge_goal', 'humanitarian', badgePictures.humanitarian],
  ['user_badge_color', 'grey', '#b4b4b4'],
  ['user_badge_business', 'love', undefined], // of another family
  ['user_badge_color', 'cyan', undefined],
  ['user_badge_food', 'Rice', undefined],
  ['user_badge_food', null, undefined],
])('finds the icon of %s "%s"', (family, value, icon) => {
  expect(badgeIcon(family, value)).toBe(icon);
});

it('has twelve badges in each family, with names in the current language', async () => {
  changeLanguage('en');
  const { result } = await renderHook(useBadgesOf);
  const families = badgeFamilies.map(({ field }) => result.current(field));
  expect(families.map((badges) => badges.length)).toEqual([12, 12, 12, 12, 12]);
  expect(families.flat().filter(({ icon }) => icon === undefined)).toEqual([]);
  const sample = families.map((badges) => badges[9]!.label);
  expect(sample).toEqual(['LGBT', 'Services', 'Hiking', 'Dairy', 'Brown']);
});
