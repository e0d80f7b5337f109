import { StyleSheet } from 'react-native';
import { formatCash } from '@/core/format/numbers';
import { ownReactionRecord } from '@/core/reactions/reactionTypes';
import type { CommentRecord } from '@/core/records/opinions';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useText } from '@/i18n/i18n';

type Props = {
  word: string;
  /** Hidden if 0. */
  count?: number;
  /** Whether `count` includes the viewer. */
  includesViewer?: boolean;
};

/** The label of an action under a comment. */
export function ActionLabel({ word, count = 0, includesViewer = false }: Props) {
  const { quiet, highlight } = useTheme();
  return (
    <Text
      type="note"
      weight={includesViewer ? '700' : '500'}
      color={includesViewer ? highlight : quiet}
      style={styles.word}
    >
      {word}
      {count > 0 && <Text weight="700" color={highlight} style={styles.count}>{` ${formatCash(count)}`}</Text>}
    </Text>
  );
}

export const likeKey = ({ soutiens_count }: CommentRecord) => (soutiens_count > 1 ? 'comment:likes' : 'comment:like');

export function LikeLabel({ comment }: { comment: CommentRecord }) {
  const text = useText();
  return (
    <ActionLabel
      word={text(likeKey(comment))}
      count={Number(comment.soutiens_count)}
      includesViewer={!!ownReactionRecord(comment)}
    />
  );
}

const styles = StyleSheet.create({ word: { flexShrink: 0 }, count: { fontVariant: ['tabular-nums'] } });
