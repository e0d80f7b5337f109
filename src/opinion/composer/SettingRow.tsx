import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space, MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTextScale } from '@/core/theme/textScale';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';

type Props = {
  icon: 'clock' | 'download' | 'calendar';
  /** Screen readers skip it, so the control must contain it in its own label. */
  label: string;
  children: ReactNode;
};

/**
 * A label with its control at the right end. If there is no space for the longest word of the label, the control wraps
 * below it.
 */
export function SettingRow({ icon, label, children }: Props) {
  const { quiet } = useTheme();
  const longestWordWidth = wp(80) * useTextScale();
  return (
    <View style={styles.row}>
      <Icon name={icon} size={22} color={quiet} />
      <Text aria-hidden style={[styles.label, { minWidth: longestWordWidth }]}>
        {label}
      </Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: MIN_TOUCH_SIZE,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    columnGap: space.s,
  },
  label: { flex: 1 },
});
