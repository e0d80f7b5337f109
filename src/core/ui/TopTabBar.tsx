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
   * The tabs are as wide as their words, in a row that scrolls. Else each has the same share of the window, unless large
   * words leave four no room.
   */
  scrolls?: boolean;
};

/** The line under the open tab follows the finger: each tab has its own, which comes in as that of the next one leaves. */
export function TopTabBar({ state, descriptors, navigation, position, jumpTo, ...props }: Props) {
  const { colors, accent, quiet, byTheme } = useTheme();
  const { width } = useSafeAreaFrame();
  const { routes, index: open } = state;
  const isTextLarge = useIsTextLarge();
  const scrolls = props.scrolls ?? (isTextLarge && routes.length > 3);
  const reach = scrolls ? width : width / routes.length; // past the edge of its tab

  function press(target: string) {
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target, canPreventDefault: true });
    if (!defaultPrevented) jumpTo(target);
  }
  const tabs = routes.map(({ key, name }, index) => {
    const { title = name, tabBarLabel, tabBarAccessibilityLabel } = descriptors[key]!.options;
    const focused = index === open;
    const color = focused ? accent : byTheme(colors.secondaryTextColor, quiet);
    const translateX = position.interpolate({
      inputRange: [index - 1, index, index + 1],
      outputRange: [-reach, 0, reach],
    });
    return (
      <Touch
        key={key}
        role="tab"
        aria-selected={focused}
        aria-label={tabBarAccessibilityLabel ?? title}
        onPress={() => press(key)}
        style={[styles.tab, scrolls ? styles.asWords : styles.equal]}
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
      {scrolls ? <Scrolling to={open / (routes.length - 1)}>{tabs}</Scrolling> : tabs}
    </View>
  );
}

/** `to`: which part of what has no room is scrolled past, from 0 for the first tab to 1 for the last. */
function Scrolling({ to, children }: { to: number; children: ReactNode }) {
  const { width } = useSafeAreaFrame();
  const view = useRef<ScrollView>(null);
  const length = useRef(0);
  useEffect(() => view.current?.scrollTo({ x: to * Math.max(0, length.current - width) }), [to, width]);
  return (
    <ScrollView
      ref={view}
      horizontal
      showsHorizontalScrollIndicator={false}
      onContentSizeChange={(total) => {
        length.current = total;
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
  asWords: { flexGrow: 1, minWidth: wp(86), paddingHorizontal: space.s },
  line: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 3 },
});
