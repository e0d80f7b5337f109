import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Text } from '../ui/Text';

/** A form field with a title above it. */
export function Titled({ title, children }: { title: string; children: ReactNode }) {
  const { accent } = useTheme();
  return (
    <View style={styles.titled}>
      <Text weight="700" color={accent}>
        {title}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ titled: { gap: space.xs } });
