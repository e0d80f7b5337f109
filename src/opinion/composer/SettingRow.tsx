import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { space, TARGET } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';

type Props = { icon: 'clock' | 'download' | 'calendar'; label: string; children: ReactNode };

/** What can be set, and its control at the right end. */
export function SettingRow({ icon, label, children }: Props) {
  const { quiet } = useTheme();
  return (
    <View style={styles.row}>
      <Icon name={icon} size={22} color={quiet} />
      <Text style={styles.label}>{label}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { minHeight: TARGET, flexDirection: 'row', alignItems: 'center', gap: space.s },
  label: { flex: 1 },
});
