import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Icon } from '@/core/ui/Icon';
import { Text } from '@/core/ui/Text';
import { Touch } from '@/core/ui/Touch';

type Props = {
  text: string;
  onPress: () => void;
  /** Puts a back arrow before the text. */
  isBack?: boolean;
  /** Shown before the text. Then pass a `label` that describes both. */
  children?: ReactNode;
  label?: string;
};

/** A text link with an arrow, which opens more people. */
export function ArrowLink({ text, onPress, isBack = false, children, label = text }: Props) {
  const { accent } = useTheme();
  return (
    <Touch role="link" aria-label={label} onPress={onPress} style={styles.link}>
      {isBack && <Icon name="chevron-left" size={16} color={accent} />}
      {children}
      <Text type="label" weight="700" color={accent}>
        {text}
      </Text>
      {!isBack && <Icon name="chevron-right" size={16} color={accent} />}
    </Touch>
  );
}

const styles = StyleSheet.create({ link: { flexDirection: 'row', alignItems: 'center', gap: space.xs } });
