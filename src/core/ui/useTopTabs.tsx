import type { MaterialTopTabNavigationOptions } from '@react-navigation/material-top-tabs';
import { Keyboard, StyleSheet } from 'react-native';
import { color } from '../theme/color';
import { useLessMotion } from '../theme/motion';
import { useTheme } from '../theme/theme';
import { Spinner } from './Spinner';
import { Text } from './Text';

const lazyPlaceholder = () => <Spinner size="large" color={color.grayArgent} style={styles.waiting} />;

const tabBarLabel = ({ color: tint, children }: { color: string; children: string }) => (
  <Text type="note" weight="700" color={tint} numberOfLines={1}>
    {children}
  </Text>
);

const closeKeyboard = () => Keyboard.dismiss();

/**
 * What every row of top tabs is given. Another tab closes the keyboard; by default the opening of the row would too, even
 * behind another screen, and take the focus from what is being written there.
 */
export const topTabsKeyboard = {
  keyboardDismissMode: 'none',
  screenListeners: { tabPress: closeKeyboard, swipeStart: closeKeyboard },
} as const;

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
    tabBarLabel,
    tabBarStyle: [styles.bar, { backgroundColor: colors.backgroundContainer }],
  };
}

const styles = StyleSheet.create({
  bar: { elevation: 0, shadowOpacity: 0, boxShadow: 'none' },
  tab: { minHeight: 45, padding: 0 },
  waiting: { flex: 1 },
});
