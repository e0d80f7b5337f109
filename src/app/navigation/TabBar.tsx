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

/** Title in French and English. Without a glyph, the composer's plus. */
const tabs: Record<TabName, { title: [string, string]; glyph?: Glyph }> = {
  HomeStack: { title: ['Potes', 'Buddies'], glyph: { set: 'Ionicons', name: 'people' } },
  PublicStack: { title: ['Publique', 'Public'], glyph: { set: 'Ionicons', name: 'earth' } },
  OpinionStack: { title: ['Opinion', 'Opinion'] },
  OneToOneStack: { title: ['One-to-one', 'One-to-one'], glyph: { set: 'Ionicons', name: 'chatbubbles-sharp' } },
  AgoraStack: { title: ['Agoras', 'Agoras'], glyph: { set: 'Ionicons', name: 'people-circle' } },
};

const order = Object.keys(tabs);
const isIPhone = device.os === 'ios';

const LOWEST = 58;
const IDLE = '#7798AF';

/** At the foot of each tab, but for the screens that need the whole window. */
export function TabBar({ state, navigation }: BottomTabBarProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const isWriting = useKeyboardHeight() > 0;
  const shown = state.routes[state.index]!;
  const isHidden = isWriting || fullScreenRoutes.has(getFocusedRouteNameFromRoute(shown) ?? shown.name);
  const look: ViewStyle = {
    // A low window still has to hold an icon and its label.
    height: Math.max(isIPhone ? hp(85) : hp(60) + bottom, LOWEST + bottom),
    paddingBottom: bottom,
    borderTopColor: colors.borderColor,
    backgroundColor: colors.backgroundColor,
    display: isHidden ? 'none' : 'flex',
  };
  return (
    <View role="tablist" style={[styles.bar, look]}>
      {state.routes.map(({ key, name }) => (
        <Tab key={key} target={key} name={name as TabName} isActive={key === shown.key} navigation={navigation} />
      ))}
    </View>
  );
}

type TabProps = { target: string; name: TabName; isActive: boolean; navigation: BottomTabBarProps['navigation'] };

/** Drawn again only when it changes: the navigator draws its bar at every step within a tab. */
const Tab = memo(function Tab({ target, name, isActive, navigation }: TabProps) {
  const inLanguage = useInLanguage();
  const { quiet, byTheme } = useTheme();
  const unread = useAppStore(({ one_to_one_messages }) => (name === 'OneToOneStack' ? one_to_one_messages : 0));
  const { title, glyph } = tabs[name];
  const active = byTheme(color.secondary, color.white);
  // In the dark an idle icon is dimmer than its label, which has to be read.
  const tint = isActive ? active : byTheme(IDLE, '#717171');

  const words = inLanguage(...title);
  const index = order.indexOf(name) + 1;
  const spoken = [words, unread, inLanguage(`onglet ${index} sur 5`, `tab ${index} of 5`)].filter(Boolean).join(', ');

  function press() {
    const { defaultPrevented } = navigation.emit({ type: 'tabPress', target, canPreventDefault: true });
    if (!isActive && !defaultPrevented) navigation.navigate(name);
  }
  return (
    <Touch
      role={isIPhone ? 'button' : 'tab'}
      aria-label={isIPhone ? spoken : undefined} // it calls only its own tabs so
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
        <CountBadge count={unread} most={Infinity} style={styles.badge} />
      </View>
      <Text
        weight="700"
        size={10}
        color={isActive ? active : byTheme(IDLE, quiet)}
        allowFontScaling={false} // five labels fill the bar, whose height is fixed
        numberOfLines={1}
      >
        {words}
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
