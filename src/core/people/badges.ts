import { useText } from '@/i18n/i18n';
import type { TextKey } from '@/i18n/texts';
import type { BadgeFamily } from '../records/profile';
import { badgeFamilyPictures, badgePictures } from '../ui/pictureSets';

type Label = TextKey | 'LGBT';

export type BadgeOption = {
  /** The value that the server stores. */
  value: string;
  label: string;
  /** A picture, or the colour of a colour badge. */
  icon: number | string;
};

const pictured = (labels: { [Value in keyof typeof badgePictures]?: Label }) =>
  Object.entries(labels).map(([value, label]) => ({
    value,
    label,
    icon: badgePictures[value as keyof typeof badgePictures],
  }));

const coloured = (colors: Record<string, [Label, string]>) =>
  Object.entries(colors).map(([value, [label, icon]]) => ({ value, label, icon }));

/** All badges, in the order in which the pickers show them. */
const badgeCatalogue = {
  user_badge_goal: pictured({
    love: 'profilEdit:love',
    god: 'profilEdit:god',
    money: 'profilEdit:money',
    power: 'profilEdit:power',
    fame: 'profilEdit:fame',
    family: 'profilEdit:family',
    humanitarian: 'profilEdit:humanitary',
    patriot: 'profilEdit:patriot',
    peace: 'profilEdit:peace',
    lgbt: 'LGBT',
    freedom: 'profilEdit:freedom',
    'save-planet': 'profilEdit:saveThePlanet',
  }),
  user_badge_business: pictured({
    technology: 'profilEdit:technology',
    finance: 'profilEdit:finance',
    arts: 'profilEdit:arts',
    health: 'profilEdit:health',
    food_industry: 'profilEdit:foodIndustry',
    education: 'profilEdit:education',
    law: 'profilEdit:law',
    catering: 'profilEdit:restaurant',
    communication: 'profilEdit:communication',
    services: 'profilEdit:services',
    'pro-athlete': 'profilEdit:proAthlete',
    agriculture: 'profilEdit:agriculture',
  }),
  user_badge_hobby: pictured({
    travel: 'profilEdit:travel',
    sport: 'profilEdit:sport',
    music: 'profilEdit:music',
    'video-game': 'profilEdit:videoGame',
    cinema: 'profilEdit:cinema',
    night_life: 'profilEdit:nightLife',
    community_life: 'profilEdit:communityLife',
    art: 'profilEdit:art',
    gardening: 'profilEdit:gardening',
    hiking: 'profilEdit:hike',
    hunting: 'profilEdit:hunting',
    fishing: 'profilEdit:fishing',
  }),
  user_badge_food: pictured({
    vegetarian: 'profilEdit:vegetarian',
    meat: 'profilEdit:meat',
    fish: 'profilEdit:fish',
    bread: 'profilEdit:bread',
    cake: 'profilEdit:cake',
    pasta: 'profilEdit:pasta',
    soup: 'profilEdit:soup',
    sea_food: 'profilEdit:seaFood',
    cereal: 'profilEdit:cereals',
    dairy: 'profilEdit:dairy',
    rice: 'profilEdit:rice',
    'wild-meat': 'profilEdit:wildMeat',
  }),
  user_badge_color: coloured({
    red: ['profilEdit:red', '#e74c3c'],
    blue: ['profilEdit:blue', '#0570E7'],
    green: ['profilEdit:green', '#28A745'],
    yellow: ['profilEdit:yellow', '#FFFF00'],
    orange: ['profilEdit:orange', '#FF8C00'],
    black: ['profilEdit:black', '#000000'],
    white: ['profilEdit:white', '#FFFFFF'],
    purple: ['profilEdit:purple', '#884DA7'],
    pink: ['profilEdit:pink', '#ff00e4'],
    brown: ['profilEdit:brown', '#8f5503'],
    grey: ['profilEdit:grey', '#b4b4b4'],
    beige: ['profilEdit:beige', '#f5dcb5'],
  }),
} satisfies Record<BadgeFamily, { value: string; label: Label; icon: number | string }[]>;

/** The badge families, in the order in which the badges are shown. */
export const badgeFamilies: { field: BadgeFamily; label: TextKey; picture: number }[] = [
  { field: 'user_badge_goal', label: 'profilEdit:goal', picture: badgeFamilyPictures.goal },
  { field: 'user_badge_business', label: 'profilEdit:business', picture: badgeFamilyPictures.business },
  { field: 'user_badge_hobby', label: 'profilEdit:hobby', picture: badgeFamilyPictures.hobby },
  { field: 'user_badge_food', label: 'profilEdit:food', picture: badgeFamilyPictures.food },
  { field: 'user_badge_color', label: 'profilEdit:color', picture: badgeFamilyPictures.color },
];

/** Users save the badges of all families together, so it is enough to check one of them. */
export const hasBadges = ({ user_badge_goal }: { user_badge_goal?: string | null }) => !!user_badge_goal;

/** The icon of a stored value. Undefined if the family has no such badge. */
export const badgeIcon = (family: BadgeFamily, value: string | null | undefined): BadgeOption['icon'] | undefined =>
  badgeCatalogue[family].find((badge) => badge.value === value)?.icon;

/** The initial choice of a badge picker. */
export const firstBadge = (family: BadgeFamily): string => badgeCatalogue[family][0]!.value;

/** Returns a function that lists the badges of a family, with names in the current language. For pickers. */
export function useBadgesOf(): (family: BadgeFamily) => BadgeOption[] {
  const text = useText();
  return (family) =>
    badgeCatalogue[family].map(({ label, ...badge }) => ({ ...badge, label: label === 'LGBT' ? label : text(label) }));
}
