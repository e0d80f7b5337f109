import type { ReactNode } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { radius, space, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { foot } from '@/core/ui/assets';
import { Text } from '@/core/ui/Text';

/** The last line of a page, and the mark under it. */
export function FormFooter({ children }: { children: ReactNode }) {
  const { quiet } = useTheme();
  return (
    <View style={styles.foot}>
      <Text type="note" color={quiet} style={styles.line}>
        {children}
      </Text>
      <Image source={foot} style={styles.mark} aria-hidden />
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { alignItems: 'center', gap: space.s },
  line: { textAlign: 'center' },
  mark: { width: wp(24), height: wp(30), borderRadius: radius.control },
});
