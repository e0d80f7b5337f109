import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { color } from '../theme/color';
import { wp } from '../theme/size';
import { Text } from './Text';

/** How much waits behind a button. Nothing for none, "9+" above nine. */
export function CountBadge({ count, style }: { count: number; style?: StyleProp<ViewStyle> }) {
  if (count <= 0) return null;
  return (
    <View style={[styles.badge, style]}>
      <Text weight="700" size={10} color={color.white}>
        {count > 9 ? '9+' : count}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    minWidth: wp(17),
    height: wp(17),
    paddingHorizontal: wp(3),
    borderRadius: wp(6),
    backgroundColor: 'red',
    alignItems: 'center',
    justifyContent: 'center',
    pointerEvents: 'none',
  },
});
