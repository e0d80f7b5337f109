import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useInLanguage } from '@/i18n/i18n';
import { radius, space, wp } from '../theme/size';
import { useTheme } from '../theme/theme';
import { Icon } from './Icon';
import { Text } from './Text';
import { Touch } from './Touch';

type Props = {
  text: string;
  /** A flag or an icon. */
  before?: ReactNode;
  onRemove: () => void;
};

/** A selected item. A tap removes it from the selection. */
export function Chip({ text, before, onRemove }: Props) {
  const inLanguage = useInLanguage();
  const { fill, quiet } = useTheme();
  return (
    <Touch aria-label={inLanguage(`Retirer ${text}`, `Remove ${text}`)} onPress={onRemove} style={styles.target}>
      <View style={[styles.chip, { backgroundColor: fill }]}>
        {before}
        <Text type="label" numberOfLines={1} style={styles.text}>
          {text}
        </Text>
        <Icon name="x" size={16} color={quiet} />
      </View>
    </Touch>
  );
}

const styles = StyleSheet.create({
  target: { maxWidth: '100%', justifyContent: 'center' },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: wp(32),
    paddingHorizontal: space.m,
    borderRadius: radius.round,
  },
  text: { flexShrink: 1 },
});
