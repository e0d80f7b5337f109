import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { column, space, wp } from '@/core/theme/size';
import { ForceLightTheme, useTheme } from '@/core/theme/theme';
import { FormScrollView } from '@/core/ui/keyboard';
import { SafeSides } from '@/core/ui/SafeSides';
import { ThemedTopBar } from '@/core/ui/ThemedTopBar';

type Props = {
  children: ReactNode;
  /** Shows the light theme even if the app uses the dark one. */
  isWhite?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The layout of a signed-out screen. It scrolls, and the focused field stays above the keyboard. */
export function FormScreen({ isWhite = false, ...page }: Props) {
  return isWhite ? (
    <ForceLightTheme>
      <Page {...page} />
    </ForceLightTheme>
  ) : (
    <Page {...page} />
  );
}

function Page({ children, style }: Props) {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.page, { backgroundColor: colors.backgroundColor, paddingTop: top }]}>
      <ThemedTopBar />
      <SafeSides style={styles.page}>
        <FormScrollView
          keyboardShouldPersistTaps="handled"
          showsVerticalScrollIndicator={false}
          bottomOffset={BELOW_FIELD}
          style={styles.scroll}
          contentContainerStyle={[styles.content, { paddingBottom: bottom + space.l }, style]}
        >
          {children}
        </FormScrollView>
      </SafeSides>
    </View>
  );
}

const BELOW_FIELD = wp(60);

const styles = StyleSheet.create({
  page: { flex: 1 },
  scroll: { scrollPaddingBottom: BELOW_FIELD } as ViewStyle, // in browsers, the same as `bottomOffset`
  content: { ...column, flexGrow: 1, alignItems: 'center', paddingHorizontal: space.screenEdge, paddingTop: space.s },
});
