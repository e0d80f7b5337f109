/*
 * Offers the dropdowns that narrow the audience of an order. They keep no choice of their own:
 * each reads its value from `order` and reports a new one through `change`, so the screen remains
 * the single owner. A missing filter looks different in each: gender has an explicit entry for
 * everybody, while a badge family shows a placeholder.
 */
import { StyleSheet, View } from 'react-native';
import { BadgeIcon } from '@/core/people/BadgeIcon';
import { type badgeFamilies, useBadgesOf } from '@/core/people/badges';
import type { GenderCode } from '@/core/records/sponsoring';
import { color } from '@/core/theme/color';
import { space } from '@/core/theme/size';
import { Dropdown } from '@/core/ui/Dropdown';
import { Text } from '@/core/ui/Text';
import { useInLanguage, useText } from '@/i18n/i18n';
import { FamilyPicture } from '../DropDownFamily';
import { LabelledDropdown } from '../LabelledDropdown';
import { MAX_AGE, MIN_AGE, type Order } from './order';

export type PickerProps = { order: Order; change: (fields: Partial<Order>) => void };

/**
 * Both ends are included, hence the + 1: 18 to 100 are 83 choices. Without it the default maximum
 * of 100 would be missing from the list.
 */
const ascendingAges = Array.from({ length: MAX_AGE - MIN_AGE + 1 }, (_, years) => ({
  value: MIN_AGE + years,
  label: String(MIN_AGE + years),
}));
/**
 * `toReversed` returns a new array. `reverse` would also turn round the list for the minimum.
 */
const descendingAges = ascendingAges.toReversed();

/** The two ages are independent: the minimum may be above the maximum. */
export function DropDownAge({ order, change }: PickerProps) {
  return (
    <View style={styles.row}>
      <LabelledDropdown
        label="Age minimum"
        choices={ascendingAges}
        value={order.ageFrom}
        onChange={(ageFrom) => change({ ageFrom })}
        style={styles.half}
      />
      <LabelledDropdown
        label="Age maximum"
        choices={descendingAges}
        value={order.ageTo}
        onChange={(ageTo) => change({ ageTo })}
        style={styles.half}
      />
    </View>
  );
}

/**
 * The value "all" exists only inside this dropdown and stands for an unset gender. It is turned
 * back into undefined on a change, since otherwise the request would contain it as a gender.
 */
export function DropDownGender({ order, change }: PickerProps) {
  const text = useText();
  const inLanguage = useInLanguage();
  return (
    <Dropdown<GenderCode | 'all'>
      label={text('opinion:gender')}
      choices={[
        { value: 'all', label: inLanguage('Tous les genres', 'All gender') },
        { value: 'M', label: inLanguage('Homme', 'Men') },
        { value: 'F', label: inLanguage('Femme', 'Women') },
        { value: 'A', label: inLanguage('Autre', 'Other') },
      ]}
      value={order.gender ?? 'all'}
      onChange={(gender) => change({ gender: gender === 'all' ? undefined : gender })}
      hidesSelected={order.gender !== undefined}
    />
  );
}

/**
 * A new choice copies the other families first, because `change` replaces `badges` as a whole.
 * Without the copy, choosing a food badge would drop a hobby badge chosen before. The visible name
 * is hidden from screen readers, as the dropdown has the same label.
 */
export function DropDownBadge({ family, order, change }: PickerProps & { family: (typeof badgeFamilies)[number] }) {
  const text = useText();
  const { field, label, picture } = family;
  const badges = useBadgesOf()(field);
  return (
    <View style={styles.row}>
      <FamilyPicture picture={picture} />
      <Text aria-hidden style={styles.family}>
        {text(label)}
      </Text>
      <Dropdown
        label={text(label)}
        placeholder={text('opinion:allBadges')}
        choices={badges.map((badge) => ({
          ...badge,
          after: <BadgeIcon family={field} value={badge.value} size={25} borderColor={color.dark} />,
        }))}
        value={order.badges[field]}
        onChange={(value) => change({ badges: { ...order.badges, [field]: value } })}
        style={styles.badge}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  half: { flex: 1 },
  family: { flex: 1 },
  badge: { width: '60%' },
});
