import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MIN_TOUCH_SIZE, wp } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { IconButton } from '@/core/ui/IconButton';
import { useInLanguage } from '@/i18n/i18n';

/** A row of a search form: a picker and the button after it. */
export function CriterionRow({ children, button }: { children: ReactNode; button: ReactNode }) {
  return (
    <View style={styles.row}>
      <View style={styles.picker}>{children}</View>
      {button}
    </View>
  );
}

/** `isFull`: the form shows all its rows already. */
export function AddRowButton({ isFull, onPress }: { isFull: boolean; onPress: () => void }) {
  const inLanguage = useInLanguage();
  const { accent } = useTheme();
  const label = inLanguage('Ajouter un critère', 'Add a criterion');
  return (
    <IconButton set="Ionicons" name="add-circle" color={accent} label={label} disabled={isFull} onPress={onPress} />
  );
}

export function RemoveRowButton({ name, onPress }: { name: string; onPress: () => void }) {
  const inLanguage = useInLanguage();
  const { danger } = useTheme();
  const label = inLanguage(`Retirer le critère ${name}`, `Remove the criterion ${name}`);
  return <IconButton set="Ionicons" name="close-circle" color={danger} label={label} onPress={onPress} />;
}

const ICON_SIZE = wp(24);
/** The part of the button's touch area beside its icon. */
const TOUCH_MARGIN = (MIN_TOUCH_SIZE - ICON_SIZE) / 2;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'flex-start', marginRight: -TOUCH_MARGIN }, // aligns the icon with the form
  picker: { flex: 1 },
});
