import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OpinionSource } from '@/core/navigation/routes';
import { useIsBlocked } from '@/core/people/blocked';
import type { CommentRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { useTheme } from '@/core/theme/theme';
import { Text } from '@/core/ui/Text';
import { useInLanguage } from '@/i18n/i18n';
import { Comment } from './Comment';
import { INDENT } from './CommentActions';
import { type CommentedOpinion, isSameRow } from './commentedOpinion';

type Props = { opinion: CommentedOpinion; comment: CommentRecord; sourceFrom?: OpinionSource };

/** A comment on the opinion's own screen. Replies are indented. */
export const CommentRow = memo(function CommentRow({ comment, ...props }: Props) {
  const isBlocked = useIsBlocked();
  return (
    <View style={[styles.row, !!comment.com_parent && styles.reply]}>
      {isBlocked(comment.com_user) ? <HiddenComment /> : <Comment comment={comment} {...props} />}
    </View>
  );
}, isSameRow);

/** Stands above the replies to a blocked person's comment. */
function HiddenComment() {
  const { quiet } = useTheme();
  const inLanguage = useInLanguage();
  return (
    <Text type="label" color={quiet} style={styles.hidden}>
      {inLanguage('Commentaire d’une personne bloquée', 'Comment by a blocked person')}
    </Text>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: space.screenEdge },
  reply: { marginLeft: INDENT },
  hidden: { paddingVertical: space.m },
});
