import type { MaterialTopTabBarProps, MaterialTopTabNavigationOptions } from '@react-navigation/material-top-tabs';
import { Keyboard, StyleSheet } from 'react-native';
import { color } from '../theme/color';
import { usePrefersReducedMotion } from '../theme/motion';
import { Spinner } from './Spinner';
import { TopTabBar } from './TopTabBar';

const lazyPlaceholder = () => <Spinner size="large" color={color.grayArgent} style={styles.waiting} />;

const closeKeyboard = () => Keyboard.dismiss();

/**
 * The props of every top tab navigator. Switching tabs closes the keyboard. The library's default would also close it
 * when the tabs mount, even behind another screen in which the user is typing.
 */
export const topTabsProps = {
  tabBar: (bar: MaterialTopTabBarProps) => <TopTabBar {...bar} />,
  keyboardDismissMode: 'none',
  screenListeners: { tabPress: closeKeyboard, swipeStart: closeKeyboard },
} as const;

/** A tab mounts when it is first opened. */
export function useTopTabs(): MaterialTopTabNavigationOptions {
  return { lazy: true, lazyPlaceholder, animationEnabled: !usePrefersReducedMotion() };
}

const styles = StyleSheet.create({ waiting: { flex: 1 } });
