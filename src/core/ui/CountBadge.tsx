import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { radius, space, wp } from '../theme/size';
import { Text } from './Text';

type Props = {
  count: number;
  /** Higher counts are shown as this number with a "+", such as "9+". */
  max?: number;
  style?: StyleProp<ViewStyle>;
};

/** The number of unread or pending items, on a button. Hidden if it is 0. */
export function CountBadge({ count, max = 9, style }: Props) {
  if (count <= 0) return null;
  return (
    <View style={[styles.badge, style]}>
      <Text type="note" weight="700" color={color.white} style={styles.count}>
        {count > max ? `${max}+` : count}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    minWidth: wp(18),
    minHeight: wp(18),
    paddingHorizontal: space.xs,
    borderRadius: radius.control,
    backgroundColor: 'red',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
  count: { fontVariant: ['tabular-nums'] },
});
