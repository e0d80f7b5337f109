import { useRef, useState } from 'react';
import { StyleSheet, type View } from 'react-native';
import { Comment } from '@/comments/Comment';
import { CommentInput } from '@/comments/input/CommentInput';
import { useWithPending } from '@/comments/input/pending';
import { useIsBlocked } from '@/core/people/blocked';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { ErrorBoundary } from '@/core/ui/ErrorBoundary';
import { PlainView } from '@/platform/plain';
import { SondCommentCounter, SondSuggestCounter, SondVoteCounter } from './counters';
import type { CardSetting } from './cardSetting';
import { SondLikeCounter } from './SondLikeCounter';
import { SondShareCounter } from './SondShareCounter';

/** The five counters, the latest comment and the comment input. */
export function OpinonFooter({ opinion, sourceFrom, isDetail, isRow, role }: CardSetting & { opinion: OpinionRecord }) {
  const footer = useRef<View>(null);
  const withPendingComments = useWithPending(opinion, isRow ? footer : undefined);
  const [isSuggesting, setSuggesting] = useState(false);
  const com_type = isSuggesting ? 's' : 'c';
  const isBlocked = useIsBlocked();
  const { last_comment } = withPendingComments;
  const latestComment = isDetail || !last_comment || isBlocked(last_comment.com_user) ? null : last_comment;
  return (
    <PlainView ref={footer} style={styles.footer}>
      <PlainView style={styles.counters}>
        <SondLikeCounter opinion={opinion} />
        <SondSuggestCounter
          opinion={withPendingComments}
          isOn={isSuggesting}
          onPress={() => setSuggesting(!isSuggesting)}
        />
        <SondVoteCounter opinion={opinion} />
        <SondCommentCounter opinion={withPendingComments} sourceFrom={sourceFrom} />
        <SondShareCounter opinion={opinion} />
      </PlainView>
      {latestComment && (
        <ErrorBoundary key={latestComment.com_id} resetKey={latestComment}>
          <Comment opinion={opinion} comment={latestComment} role={role} sourceFrom={sourceFrom} />
        </ErrorBoundary>
      )}
      <CommentInput opinion={opinion} com_type={com_type} sourceFrom={sourceFrom} />
    </PlainView>
  );
}

const styles = StyleSheet.create({
  footer: { paddingHorizontal: space.screenEdge, paddingTop: space.m },
  counters: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', paddingHorizontal: space.xs },
});
