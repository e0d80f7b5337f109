import type { StyleProp, ViewStyle } from 'react-native';
import { useText } from '@/i18n/i18n';
import type { BadgeFamily } from '../records/profile';
import { color } from '../theme/color';
import { Dropdown } from '../ui/Dropdown';
import { BadgeIcon } from './BadgeIcon';
import { badgeFamilies, useBadgesOf } from './badges';

type Props = {
  field: BadgeFamily;
  /** Without a value, the placeholder shows. */
  badgeValue: string | null | undefined;
  setBadgeValue: (value: string) => void;
  isHalfWidth?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** Selects one badge of a family. The picker of the family is `BadgeInputField`. */
export function BadgeInputbadge({ field, badgeValue, setBadgeValue, ...box }: Props) {
  const text = useText();
  const badgesOf = useBadgesOf();
  const family = badgeFamilies.find((other) => other.field === field);
  return (
    <Dropdown
      label={family && text(family.label)}
      placeholder={text('profilEdit:selectABadge')}
      choices={badgesOf(field).map(({ value, label }) => ({
        value,
        label,
        after: <BadgeIcon family={field} value={value} size={25} borderColor={color.dark} />,
      }))}
      value={badgeValue}
      onChange={setBadgeValue}
      {...box}
    />
  );
}
