import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { foot } from '@/core/ui/assets';
import { Text } from '@/core/ui/Text';

/** The last line of a signed-out screen, with a small logo under it. */
export function FormFooter({ children }: { children: ReactNode }) {
  const { quiet } = useTheme();
  return (
    <View style={styles.footer}>
      <Text type="note" color={quiet} style={styles.line}>
        {children}
      </Text>
      <Image source={foot} style={styles.logo} aria-hidden />
    </View>
  );
}

const styles = StyleSheet.create({
  footer: { alignItems: 'center', gap: space.s },
  line: { textAlign: 'center' },
  logo: { width: wp(24), height: wp(30), borderRadius: radius.control },
});
