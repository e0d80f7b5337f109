import { StyleSheet, View } from 'react-native';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { GuardedRow } from '@/core/ui/GuardedRow';
import { isComment } from './api';
import { Comment } from './Comment';
import { INDENT } from './CommentActions';

/** A comment with its replies, the newest first. */
export function CommentThread({ opinion, comment }: { opinion: OpinionRecord; comment: CommentRecord }) {
  const replies = (comment.subcomments ?? []).filter(isComment).sort((one, other) => other.com_id - one.com_id);
  return (
    <View style={styles.thread}>
      <Comment opinion={opinion} comment={comment} />
      <View style={styles.replies}>
        {replies.map((reply) => (
          <GuardedRow key={reply.com_id} record={reply}>
            <Comment opinion={opinion} comment={reply} />
          </GuardedRow>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  thread: { paddingHorizontal: space.screenEdge },
  replies: { marginLeft: INDENT },
});
