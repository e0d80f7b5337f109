import { StyleSheet, View } from 'react-native';
import { device } from '@/platform/device';
import { radius, space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from './Text';

type Props = { focused: boolean; color: string; title?: string; badgeNumber?: number };

/** The label of a top tab, with the number of its rows once that is loaded. */
export function TabBarLabel({ focused, color, title = '', badgeNumber }: Props) {
  const { colors, quiet } = useTheme();
  return (
    <View style={styles.label}>
      <Text weight="700" size={focused ? 13 : 11} color={color} numberOfLines={1} style={styles.title}>
        {title}
      </Text>
      {badgeNumber !== undefined && (
        <View style={[styles.pill, { backgroundColor: focused ? color : quiet }]}>
          <Text weight="700" size={focused ? 13 : 10} color={colors.backgroundColor} style={styles.count}>
            {badgeNumber}
          </Text>
        </View>
      )}
    </View>
  );
}

/** The options of a top tab with a `TabBarLabel`. */
export const countedTab = (title: string, count: number | undefined) => ({
  title,
  tabBarAccessibilityLabel: count === undefined ? title : `${title}, ${count}`,
  tabBarLabel: ({ focused, color }: Pick<Props, 'focused' | 'color'>) => (
    <TabBarLabel focused={focused} color={color} title={title} badgeNumber={count} />
  ),
});

const styles = StyleSheet.create({
  label: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    maxWidth: '100%',
    minHeight: 35,
    paddingBottom: device.os === 'android' ? 10 : 0, // above the line of the current tab
  },
  title: { flexShrink: 1 },
  pill: { minWidth: wp(18), alignItems: 'center', paddingHorizontal: space.xs, borderRadius: radius.round },
  count: { fontVariant: ['tabular-nums'] },
});
