import type { MaterialTopTabBarProps } from '@react-navigation/material-top-tabs';
import { type ReactNode, useEffect, useRef } from 'react';
import { Animated, ScrollView, StyleSheet, View } from 'react-native';
import { useSafeAreaFrame } from 'react-native-safe-area-context';
import { space, wp } from '../theme/size';
import { useIsTextLarge } from '../theme/textScale';
import { useTheme } from '../theme/theme';
import { Text } from './Text';
import { Touch } from './Touch';

type Props = MaterialTopTabBarProps & {
  /**
   * True: each tab is as wide as its title, and the row scrolls. False: all tabs have the same width. By default, only
   * four or more tabs with large text scroll.
   */
  scrolls?: boolean;
};

/**
 * A bar of tabs. The line below the open tab follows a swipe: each tab has its own line, which slides out of the tab
 * while the line of the next tab slides in.
 */
export function TopTabBar({ state, descriptors, navigation, position, jumpTo, ...props }: Props) {
  const { colors, accent, quiet, byTheme } = useTheme();
  const { width } = useSafeAreaFrame();
  const { routes, index: openIndex } = state;
  const isTextLarge = useIsTextLarge();
  const scrolls = props.scrolls ?? (isTextLarge && routes.length > 3);
  const distance = scrolls ? width : width / routes.length; // moves a line completely out of its tab

  function press(target: string) {
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target, canPreventDefault: true });
    if (!defaultPrevented) jumpTo(target);
  }
  const tabs = routes.map(({ key, name }, index) => {
    const { title = name, tabBarLabel, tabBarAccessibilityLabel } = descriptors[key]!.options;
    const focused = index === openIndex;
    const color = focused ? accent : byTheme(colors.secondaryTextColor, quiet);
    const translateX = position.interpolate({
      inputRange: [index - 1, index, index + 1],
      outputRange: [-distance, 0, distance],
    });
    return (
      <Touch
        key={key}
        role="tab"
        aria-selected={focused}
        aria-label={tabBarAccessibilityLabel ?? title}
        onPress={() => press(key)}
        style={[styles.tab, scrolls ? styles.asWideAsTitle : styles.equal]}
      >
        {typeof tabBarLabel === 'function' ? (
          tabBarLabel({ focused, color, children: title })
        ) : (
          <Text type="note" weight="700" color={color} numberOfLines={1}>
            {title}
          </Text>
        )}
        <Animated.View style={[styles.line, { backgroundColor: accent, transform: [{ translateX }] }]} />
      </Touch>
    );
  });
  return (
    <View role="tablist" style={[styles.row, { backgroundColor: colors.backgroundContainer }]}>
      {scrolls ? <ScrollingRow to={openIndex / (routes.length - 1)}>{tabs}</ScrollingRow> : tabs}
    </View>
  );
}

/** `to`: the scroll position, from 0 for the first tab to 1 for the last. */
function ScrollingRow({ to, children }: { to: number; children: ReactNode }) {
  const { width } = useSafeAreaFrame();
  const view = useRef<ScrollView>(null);
  const contentWidth = useRef(0);
  useEffect(() => view.current?.scrollTo({ x: to * Math.max(0, contentWidth.current - width) }), [to, width]);
  return (
    <ScrollView
      ref={view}
      horizontal
      showsHorizontalScrollIndicator={false}
      onContentSizeChange={(total) => {
        contentWidth.current = total;
      }}
      contentContainerStyle={styles.long}
    >
      {children}
    </ScrollView>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row' },
  long: { flexGrow: 1 },
  tab: { minHeight: 45, alignItems: 'center', justifyContent: 'center', overflow: 'hidden' },
  equal: { flex: 1 },
  asWideAsTitle: { flexGrow: 1, minWidth: wp(86), paddingHorizontal: space.s },
  line: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 3 },
});
