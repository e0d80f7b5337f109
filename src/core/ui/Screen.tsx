import { NavigationRouteContext } from '@react-navigation/native';
import { type ReactNode, use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fullScreenRoutes } from '../navigation/fullScreen';
import { useAppNavigation } from '../navigation/useAppNavigation';
import { column, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { FormScrollView } from './keyboard';
import { SafeSides } from './SafeSides';
import { ToolBar } from './ToolBar';
import { HasTopInset, useTopInset } from './topInset';

type Props = {
  children?: ReactNode;
  /** With a title, the screen has a tool bar. */
  title?: string;
  /** Replaces the default of the back button, which is to go back. */
  onBack?: () => void;
  /** Buttons at the right end of the tool bar. */
  right?: ReactNode;
  /** For forms and long texts, not for lists: the content scrolls, and the focused field stays above the keyboard. */
  scroll?: boolean;
  /** The style of the content. */
  style?: StyleProp<ViewStyle>;
};

/** The layout of every screen: background, safe areas and, with a title, the tool bar. */
export function Screen({ children, title, onBack, right, scroll = false, style }: Props) {
  const { colors } = useTheme();
  const top = useTopInset();
  const bottom = useBottomInset();
  const hasToolBar = title !== undefined;

  return (
    <View style={[styles.screen, { backgroundColor: colors.backgroundColor, paddingTop: hasToolBar ? 0 : top }]}>
      <SafeSides style={styles.content}>
        {hasToolBar &&
          (onBack ? (
            <ToolBar title={title} onPress={onBack} right={right} />
          ) : (
            <ToolBarWithGoBack title={title} right={right} />
          ))}
        <HasTopInset value>
          {scroll ? (
            <FormScrollView
              keyboardShouldPersistTaps="handled"
              bottomOffset={wp(40)}
              contentContainerStyle={[styles.scrollContent, { paddingBottom: bottom }, style]}
            >
              {children}
            </FormScrollView>
          ) : (
            <View style={[styles.content, { paddingBottom: bottom }, style]}>{children}</View>
          )}
        </HasTopInset>
      </SafeSides>
    </View>
  );
}

function ToolBarWithGoBack(bar: { title: string; right: ReactNode }) {
  const { goBack } = useAppNavigation();
  return <ToolBar {...bar} onPress={goBack} />;
}

/** The bottom safe area. 0 on screens with a tab bar, since the tab bar already has this padding. */
function useBottomInset() {
  const { bottom } = useSafeAreaInsets();
  const route = use(NavigationRouteContext);
  return !route || fullScreenRoutes.has(route.name) ? bottom : 0;
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  content: { flex: 1 },
  scrollContent: { ...column, flexGrow: 1 },
});
