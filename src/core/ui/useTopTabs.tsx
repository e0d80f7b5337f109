import type { MaterialTopTabBarProps, MaterialTopTabNavigationOptions } from '@react-navigation/material-top-tabs';
import { Keyboard, StyleSheet } from 'react-native';
import { color } from '../theme/color';
import { usePrefersReducedMotion } from '../theme/motion';
import { Spinner } from './Spinner';
import { TopTabBar } from './TopTabBar';

const lazyPlaceholder = () => <Spinner size="large" color={color.grayArgent} style={styles.waiting} />;

const closeKeyboard = () => Keyboard.dismiss();

/**
 * What every row of top tabs is given. Another tab closes the keyboard; by default the opening of the row would too, even
 * behind another screen, and take the focus from what is being written there.
 */
export const topTabsWays = {
  tabBar: (bar: MaterialTopTabBarProps) => <TopTabBar {...bar} />,
  keyboardDismissMode: 'none',
  screenListeners: { tabPress: closeKeyboard, swipeStart: closeKeyboard },
} as const;

/** A tab's screen is made when it is first shown. */
export function useTopTabs(): MaterialTopTabNavigationOptions {
  return { lazy: true, lazyPlaceholder, animationEnabled: !usePrefersReducedMotion() };
}

const styles = StyleSheet.create({ waiting: { flex: 1 } });
