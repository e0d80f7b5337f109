import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OpinionSource } from '@/core/navigation/routes';
import type { CommentRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { Comment } from './Comment';
import { INDENT } from './CommentActions';
import { type CommentedOpinion, isSameRow } from './commentedOpinion';

type Props = { opinion: CommentedOpinion; comment: CommentRecord; sourceFrom?: OpinionSource };

/** A comment on the opinion's own screen. Replies are indented. */
export const CommentRow = memo(function CommentRow({ comment, ...props }: Props) {
  return (
    <View style={[styles.row, !!comment.com_parent && styles.reply]}>
      <Comment comment={comment} {...props} />
    </View>
  );
}, isSameRow);

const styles = StyleSheet.create({
  row: { paddingHorizontal: space.screenEdge },
  reply: { marginLeft: INDENT },
});
