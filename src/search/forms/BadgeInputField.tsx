import { Image } from 'expo-image';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { badgeFamilies } from '@/core/people/badges';
import type { BadgeFamily } from '@/core/records/profile';
import { wp } from '@/core/theme/size';
import { Dropdown } from '@/core/ui/Dropdown';
import { useText } from '@/i18n/i18n';

type Props = {
  field: BadgeFamily;
  setField: (field: BadgeFamily) => void;
  label: string;
  isHalfWidth: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A dropdown for the family of a badge, such as food. */
export function BadgeInputField({ field, setField, ...dropdownProps }: Props) {
  const text = useText();
  return (
    <Dropdown
      choices={badgeFamilies.map((family) => ({
        value: family.field,
        label: text(family.label),
        after: <Image source={family.picture} contentFit="contain" accessibilityLabel="" style={styles.picture} />,
      }))}
      value={field}
      onChange={setField}
      {...dropdownProps}
    />
  );
}

const styles = StyleSheet.create({ picture: { width: wp(25), aspectRatio: 1 } });
