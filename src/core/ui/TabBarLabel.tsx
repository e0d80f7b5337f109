import { StyleSheet, View } from 'react-native';
import { device } from '@/platform/device';
import { color as palette } from '../theme/color';
import { wp } from '../theme/size';
import { Text } from './Text';

type Props = { focused: boolean; color: string; title?: string; badgeNumber?: number };

/** Label of a top tab with the number of its rows. */
export function TabBarLabel({ focused, color, title = '', badgeNumber = 0 }: Props) {
  return (
    <View style={styles.label}>
      <Text weight="700" size={focused ? 13 : 11} color={color} numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      <View style={[styles.pill, { backgroundColor: color }]}>
        <Text weight="700" size={focused ? 13 : 10} color={palette.white}>
          {badgeNumber}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  label: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: wp(4),
    height: 35,
    paddingBottom: device.os === 'android' ? 10 : 0,
  },
  title: { flexShrink: 1 },
  pill: { minWidth: wp(18), alignItems: 'center', paddingHorizontal: wp(5), borderRadius: wp(10) },
});
