import { useIsFocused } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SystemBars } from '@/platform/screen';
import { color } from '../theme/color';
import { ForceDarkTheme } from '../theme/theme';

/** The ground of a screen that is all picture. It reaches under the system's bars: its children keep clear of them. */
export function BlackPage({ children }: { children: ReactNode }) {
  return (
    <View style={styles.page}>
      {useIsFocused() && <SystemBars icons="light" statusBackground={color.black} navigationBackground={color.black} />}
      <ForceDarkTheme>{children}</ForceDarkTheme>
    </View>
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: color.black } });
