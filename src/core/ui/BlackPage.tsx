import { useIsFocused } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SystemBars } from '@/platform/screen';
import { color } from '../theme/color';
import { ForceDarkTheme } from '../theme/theme';
import { SafeSides } from './SafeSides';

/**
 * The black background of full-screen media. It extends under the system bars, so its children must handle the insets
 * at the top and the bottom.
 */
export function BlackPage({ children }: { children: ReactNode }) {
  return (
    <View style={styles.page}>
      {useIsFocused() && <SystemBars icons="light" statusBackground={color.black} navigationBackground={color.black} />}
      <SafeSides style={styles.content}>
        <ForceDarkTheme>{children}</ForceDarkTheme>
      </SafeSides>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: color.black }, content: { flex: 1 } });
