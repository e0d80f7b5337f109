import { StyleSheet } from 'react-native';
import { color } from '@/core/theme/color';
import { useIsTextLarge } from '@/core/theme/textScale';
import { useTheme } from '@/core/theme/theme';
import { Button } from '@/core/ui/Button';
import { type Glyph, Icon } from '@/core/ui/Icon';

type Props = {
  text: string;
  icon: Glyph;
  variant: 'filled' | 'outlined';
  isBusy?: boolean;
  onPress: () => void;
};

/** A button below a profile's information. Two buttons fit into a row. */
export function ActionButton({ text, icon, variant, isBusy, onPress }: Props) {
  const { accent } = useTheme();
  const isTextLarge = useIsTextLarge();
  return (
    <Button
      text={text}
      variant={variant}
      icon={() => <Icon {...icon} size={16} color={variant === 'filled' ? color.white : accent} />}
      disabled={isBusy}
      onPress={onPress}
      style={[styles.button, isTextLarge && styles.alone]}
    />
  );
}

const styles = StyleSheet.create({
  button: { width: 'auto', flexGrow: 1, flexBasis: '45%' },
  alone: { flexBasis: '100%' },
});
