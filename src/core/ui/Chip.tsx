import type { ReactNode } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from './Icon';
import { Text } from './Text';

type Props = {
  text: string;
  /** A flag or an icon. */
  before?: ReactNode;
  onRemove: () => void;
};

/** Something chosen, which a tap takes out again. */
export function Chip({ text, before, onRemove }: Props) {
  const inLanguage = useInLanguage();
  const { colors, quiet } = useTheme();
  return (
    <Pressable
      role="button"
      aria-label={inLanguage(`Retirer ${text}`, `Remove ${text}`)}
      hitSlop={6}
      onPress={onRemove}
      style={({ pressed }) => [styles.chip, { borderColor: colors.grayDark }, pressed && styles.pressed]}
    >
      {before}
      <Text weight="700" size={12} numberOfLines={1} style={styles.text}>
        {text}
      </Text>
      <Icon name="x" size={14} color={quiet} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: wp(6),
    minHeight: 32,
    maxWidth: '100%',
    paddingHorizontal: wp(10),
    borderWidth: 1,
    borderRadius: wp(16),
  },
  pressed: { opacity: 0.5 },
  text: { flexShrink: 1 },
});
