import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { OpinionSource } from '@/core/navigation/routes';
import type { CommentRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { GuardedRow } from '@/core/ui/GuardedRow';
import { isComment } from './api';
import { Comment } from './Comment';
import { INDENT } from './CommentActions';
import { type Commented, isSameRow } from './commented';

type Props = { opinion: Commented; comment: CommentRecord; sourceFrom?: OpinionSource };

/** A comment with its replies, the newest first. */
export const CommentThread = memo(function CommentThread({ opinion, comment, sourceFrom }: Props) {
  const replies = (comment.subcomments ?? []).filter(isComment).sort((one, other) => other.com_id - one.com_id);
  return (
    <View style={styles.thread}>
      <Comment opinion={opinion} comment={comment} sourceFrom={sourceFrom} />
      <View style={styles.replies}>
        {replies.map((reply) => (
          <GuardedRow key={reply.com_id} record={reply}>
            <Comment opinion={opinion} comment={reply} sourceFrom={sourceFrom} />
          </GuardedRow>
        ))}
      </View>
    </View>
  );
}, isSameRow);

const styles = StyleSheet.create({
  thread: { paddingHorizontal: space.screenEdge },
  replies: { marginLeft: INDENT },
});
