import { NavigationRouteContext } from '@react-navigation/native';
import { type ReactNode, use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { fullScreenRoutes } from '../navigation/fullScreen';
import { useAppNavigation } from '../navigation/useAppNavigation';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { FormScrollView } from './keyboard';
import { ToolBar } from './ToolBar';
import { TopInsetTaken, useTopInset } from './topInset';

type Props = {
  children?: ReactNode;
  /** Draws the tool bar. */
  title?: string;
  /** What its chevron does, if not simply back. */
  onBack?: () => void;
  /** Buttons at the right end of the tool bar. */
  right?: ReactNode;
  /** For forms and long texts, not for lists: the content scrolls and the field in use stays above the keyboard. */
  scroll?: boolean;
  /** Of the content. */
  style?: StyleProp<ViewStyle>;
};

/** The ground that a screen stands on, clear of the phone's bars. */
export function Screen({ children, title, onBack, right, scroll = false, style }: Props) {
  const { colors } = useTheme();
  const top = useTopInset();
  const bottom = useBottomInset();
  const hasToolBar = title !== undefined;

  return (
    <View style={[styles.ground, { backgroundColor: colors.backgroundColor, paddingTop: hasToolBar ? 0 : top }]}>
      {hasToolBar &&
        (onBack ? (
          <ToolBar title={title} onPress={onBack} right={right} />
        ) : (
          <ToolBarLeadingBack title={title} right={right} />
        ))}
      <TopInsetTaken value={true}>
        {scroll ? (
          <FormScrollView
            keyboardShouldPersistTaps="handled"
            bottomOffset={wp(40)}
            contentContainerStyle={[styles.long, { paddingBottom: bottom }, style]}
          >
            {children}
          </FormScrollView>
        ) : (
          <View style={[styles.content, { paddingBottom: bottom }, style]}>{children}</View>
        )}
      </TopInsetTaken>
    </View>
  );
}

function ToolBarLeadingBack(bar: { title: string; right: ReactNode }) {
  const { goBack } = useAppNavigation();
  return <ToolBar {...bar} onPress={goBack} />;
}

/** The tab bar, where it is shown, keeps clear of the phone's own signs. */
function useBottomInset() {
  const { bottom } = useSafeAreaInsets();
  const route = use(NavigationRouteContext);
  return !route || fullScreenRoutes.has(route.name) ? bottom : 0;
}

const styles = StyleSheet.create({
  ground: { flex: 1 },
  content: { flex: 1 },
  long: { flexGrow: 1 },
});
