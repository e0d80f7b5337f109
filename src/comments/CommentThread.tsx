import { StyleSheet, View } from 'react-native';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { Comment } from './Comment';

/** A comment with its replies, the newest first. */
export function CommentThread({ opinion, comment }: { opinion: OpinionRecord; comment: CommentRecord }) {
  const replies = [...(comment.subcomments ?? [])].sort((one, other) => other.com_id - one.com_id);
  return (
    <View>
      <Comment opinion={opinion} comment={comment} />
      <View style={styles.replies}>
        {replies.map((reply) => (
          <Comment key={reply.com_id} opinion={opinion} comment={reply} />
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({ replies: { marginLeft: space.xxl } });
