import type { BottomTabBarProps } from '@react-navigation/bottom-tabs';
import { getFocusedRouteNameFromRoute } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fullScreenRoutes } from '@/core/navigation/fullScreen';
import type { TabName } from '@/core/navigation/routes';
import { useAppStore } from '@/core/store/appStore';
import { color } from '@/core/theme/color';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { CountBadge } from '@/core/ui/CountBadge';
import { type Glyph, Icon } from '@/core/ui/Icon';
import { useKeyboardHeight } from '@/core/ui/keyboard';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';
import { useInLanguage } from '@/i18n/i18n';
import { device } from '@/platform/device';

/** The titles are in French and English. The tab without a glyph shows a plus. */
const tabs: Record<TabName, { title: [string, string]; glyph?: Glyph }> = {
  HomeStack: { title: ['Potes', 'Buddies'], glyph: { set: 'Ionicons', name: 'people' } },
  PublicStack: { title: ['Publique', 'Public'], glyph: { set: 'Ionicons', name: 'earth' } },
  OpinionStack: { title: ['Opinion', 'Opinion'] },
  OneToOneStack: { title: ['One-to-one', 'One-to-one'], glyph: { set: 'Ionicons', name: 'chatbubbles-sharp' } },
  AgoraStack: { title: ['Agoras', 'Agoras'], glyph: { set: 'Ionicons', name: 'people-circle' } },
};

const order = Object.keys(tabs);
const isIPhone = device.os === 'ios';

const MIN_HEIGHT = 58;
const INACTIVE = '#7798AF';

/** The bottom tab bar. Hidden on full-screen routes and while the keyboard is open. */
export function TabBar({ state, navigation }: BottomTabBarProps) {
  const { colors } = useTheme();
  const { bottom, left, right } = useSafeAreaInsets();
  const isWriting = useKeyboardHeight() > 0;
  const shown = state.routes[state.index]!;
  const isHidden = isWriting || fullScreenRoutes.has(getFocusedRouteNameFromRoute(shown) ?? shown.name);
  const barStyle: ViewStyle = {
    // The height depends on the window, but there must be room for an icon and its label.
    height: Math.max(isIPhone ? hp(85) : hp(60) + bottom, MIN_HEIGHT + bottom),
    paddingBottom: bottom,
    paddingLeft: left,
    paddingRight: right,
    borderTopColor: colors.borderColor,
    backgroundColor: colors.backgroundColor,
    display: isHidden ? 'none' : 'flex',
  };
  return (
    <View role="tablist" style={[styles.bar, barStyle]}>
      {state.routes.map(({ key, name }) => (
        <Tab key={key} target={key} name={name as TabName} isActive={key === shown.key} navigation={navigation} />
      ))}
    </View>
  );
}

type TabProps = { target: string; name: TabName; isActive: boolean; navigation: BottomTabBarProps['navigation'] };

/** Memoised, since the navigator re-renders its bar at every navigation within a tab. */
const Tab = memo(function Tab({ target, name, isActive, navigation }: TabProps) {
  const inLanguage = useInLanguage();
  const { quiet, byTheme } = useTheme();
  const unread = useAppStore(({ one_to_one_messages }) => (name === 'OneToOneStack' ? one_to_one_messages : 0));
  const { title, glyph } = tabs[name];
  const active = byTheme(color.secondary, color.white);
  // In the dark theme, an inactive icon is darker than its label, which must stay readable.
  const tint = isActive ? active : byTheme(INACTIVE, '#717171');

  const label = inLanguage(...title);
  const index = order.indexOf(name) + 1;
  // An iPhone announces only native tabs as tabs.
  const position = isIPhone && inLanguage(`onglet ${index} sur 5`, `tab ${index} of 5`);

  function press() {
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target, canPreventDefault: true });
    if (!isActive && !defaultPrevented) navigation.navigate(name);
  }
  return (
    <Touch
      role="tab"
      aria-label={[label, unread, position].filter(Boolean).join(', ')}
      aria-selected={isActive}
      onPress={press}
      style={styles.tab}
    >
      <View style={styles.icon}>
        {glyph ? (
          <Icon {...glyph} color={tint} />
        ) : (
          <View style={[styles.composer, { backgroundColor: tint }]}>
            <Icon set="Ionicons" name="add" size={22} color={color.white} />
          </View>
        )}
        <CountBadge count={unread} max={Infinity} style={styles.badge} />
      </View>
      <Text
        weight="700"
        size={10}
        color={isActive ? active : byTheme(INACTIVE, quiet)}
        allowFontScaling={false} // five labels fill the bar, whose height is fixed
        numberOfLines={1}
      >
        {label}
      </Text>
    </Touch>
  );
});

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', paddingTop: 5, borderTopWidth: 1 },
  tab: { flex: 1, alignItems: 'center', padding: 5 },
  icon: { width: 31, height: 28, alignItems: 'center', justifyContent: 'center' },
  composer: { width: wp(26), height: wp(26), borderRadius: wp(7), alignItems: 'center', justifyContent: 'center' },
  badge: { position: 'absolute', top: -3, right: -3 },
});
