import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { hp, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

export function Section({ title, children }: { title: string; children: ReactNode }) {
  const { quiet } = useTheme();
  return (
    <View style={styles.section}>
      <Text size={12} color={quiet}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  section: { paddingHorizontal: wp(16), paddingTop: hp(20), gap: hp(10) },
});
