import { StyleSheet, View } from 'react-native';
import { space, MIN_TOUCH_SIZE } from '@/core/theme/size';
import { IconButton } from '@/core/ui/IconButton';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';

type Props = { title: string; color?: string; onClose: () => void };

export function SheetHead({ title, color, onClose }: Props) {
  const inLanguage = useInLanguage();
  return (
    <View style={styles.row}>
      <IconButton name="x" color={color} label={inLanguage('Fermer', 'Close')} onPress={onClose} />
      <Text role="heading" weight="700" color={color} numberOfLines={1} style={styles.title}>
        {title}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: space.s },
  // The margin is as wide as the button, so that the title is in the middle.
  title: { flex: 1, marginRight: MIN_TOUCH_SIZE, textAlign: 'center' },
});
