import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space, wp } from '@/core/theme/size';
import { ForceLightTheme, useTheme } from '@/core/theme/theme';
import { FormScrollView } from '@/core/ui/keyboard';
import { ThemedTopBar } from '@/core/ui/ThemedTopBar';

type Props = {
  children: ReactNode;
  /** In the dark theme too. */
  isWhite?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The page of a signed-out screen: it scrolls, and the field in use stays above the keyboard. */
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
  const ground = colors.backgroundColor;
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.page, { backgroundColor: ground, paddingTop: top }]}>
      <ThemedTopBar />
      <FormScrollView
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        bottomOffset={BELOW_FIELD}
        style={styles.scroll}
        contentContainerStyle={[styles.content, { paddingBottom: bottom + space.l }, style]}
      >
        {children}
      </FormScrollView>
    </View>
  );
}

const BELOW_FIELD = wp(60);

const styles = StyleSheet.create({
  page: { flex: 1 },
  scroll: { scrollPaddingBottom: BELOW_FIELD } as ViewStyle, // the same where a browser scrolls to the field
  content: { flexGrow: 1, alignItems: 'center', paddingHorizontal: space.screenEdge, paddingTop: space.s },
});
