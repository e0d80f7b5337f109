import { StyleSheet } from 'react-native';
import { formatCash } from '@/core/format/numbers';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';

type Props = {
  word: string;
  /** Left out at 0. */
  count?: number;
  /** The viewer is among those counted. */
  isOwn?: boolean;
};

/** The look of an action under a comment. */
export function ActionWord({ word, count = 0, isOwn = false }: Props) {
  const { quiet, highlight } = useTheme();
  return (
    <Text type="note" weight={isOwn ? '700' : '500'} color={isOwn ? highlight : quiet}>
      {word}
      {count > 0 && <Text weight="700" color={highlight} style={styles.count}>{` ${formatCash(count)}`}</Text>}
    </Text>
  );
}

const styles = StyleSheet.create({ count: { fontVariant: ['tabular-nums'] } });
