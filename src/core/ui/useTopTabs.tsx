import type { MaterialTopTabNavigationOptions } from '@react-navigation/material-top-tabs';
import { StyleSheet } from 'react-native';
import { color } from '../theme/color';
import { useLessMotion } from '../theme/motion';
import { type } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Spinner } from './Spinner';

const lazyPlaceholder = () => <Spinner size="large" color={color.grayArgent} style={styles.waiting} />;

/** The look of every row of top tabs; a tab's screen is made when it is first shown. */
export function useTopTabs(): MaterialTopTabNavigationOptions {
  const { colors, accent, quiet, byTheme } = useTheme();
  return {
    lazy: true,
    lazyPlaceholder,
    animationEnabled: !useLessMotion(),
    tabBarActiveTintColor: accent,
    tabBarInactiveTintColor: byTheme(colors.secondaryTextColor, quiet),
    tabBarPressOpacity: 0.5,
    tabBarIndicatorStyle: { backgroundColor: accent, height: 3 },
    tabBarItemStyle: styles.tab,
    tabBarLabelStyle: styles.label,
    tabBarStyle: [styles.bar, { backgroundColor: colors.backgroundContainer }],
  };
}

const styles = StyleSheet.create({
  bar: { elevation: 0, shadowOpacity: 0, boxShadow: 'none' },
  tab: { minHeight: 45, paddingVertical: 0 },
  label: { ...type.note, fontFamily: 'Inter700', textTransform: 'none' },
  waiting: { flex: 1 },
});
