import { StyleSheet } from 'react-native';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { type Glyph, Icon } from './Icon';
import { Text } from './Text';
import { Touch } from './Touch';

export type MenuItemProps = {
  text: string;
  onPress: () => void;
  icon?: Glyph;
  iconColor?: string;
  /** Shows the icon at the right, such as in sheets. */
  isIconLast?: boolean;
  /** Shows the item in red. */
  isDestructive?: boolean;
  /** Use 'menuitem' only inside a menu. */
  role?: 'button' | 'menuitem';
};

/** Large text may need more. */
export const MENU_ITEM_HEIGHT = 50;

/** An action in a menu, a sheet or a dialog. */
export function MenuItem({
  text,
  onPress,
  icon,
  iconColor,
  isIconLast = false,
  isDestructive = false,
  role = 'button',
}: MenuItemProps) {
  const { colors, danger } = useTheme();
  const tint = isDestructive ? danger : colors.primaryTextColor;
  const picture = icon && <Icon {...icon} size={22} color={iconColor ?? tint} />;
  return (
    <Touch pressEffect="highlight" role={role} aria-label={text} onPress={onPress} style={styles.row}>
      {!isIconLast && picture}
      <Text type="item" weight="500" color={tint} numberOfLines={2} style={styles.text}>
        {text}
      </Text>
      {isIconLast && picture}
    </Touch>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: MENU_ITEM_HEIGHT,
    paddingHorizontal: space.overlayEdge,
    paddingVertical: space.xs,
  },
  text: { flex: 1 },
});
