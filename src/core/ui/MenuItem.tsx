import { Pressable, StyleSheet } from 'react-native';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { type Glyph, Icon } from './Icon';
import { Text } from './Text';

export type MenuItemProps = {
  text: string;
  onPress: () => void;
  icon?: Glyph;
  iconColor?: string;
  /** At the right end, as in sheets. */
  isIconLast?: boolean;
  /** Something is lost by it. */
  isDestructive?: boolean;
};

/** A line of a menu, a sheet or a dialog that does something. */
export function MenuItem({ text, onPress, icon, iconColor, isIconLast = false, isDestructive = false }: MenuItemProps) {
  const { colors, danger } = useTheme();
  const tint = isDestructive ? danger : colors.primaryTextColor;
  const picture = icon && <Icon {...icon} size={22} color={iconColor ?? tint} />;
  return (
    <Pressable
      role="menuitem"
      aria-label={text}
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && { backgroundColor: colors.borderColor }]}
    >
      {!isIconLast && picture}
      <Text weight="500" size={15} color={tint} numberOfLines={2} style={styles.text}>
        {text}
      </Text>
      {isIconLast && picture}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: wp(12), minHeight: 50, paddingHorizontal: wp(20) },
  text: { flex: 1 },
});
