import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { Comment } from '@/comments/Comment';
import { CommentInput } from '@/comments/input/CommentInput';
import { useWithPending } from '@/comments/input/pending';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { ErrorBoundary } from '@/core/ui/ErrorBoundary';
import { PlainView } from '@/platform/plain';
import { SondCommentCounter, SondSuggestCounter, SondVoteCounter } from './counters';
import type { CardSetting } from './cardSetting';
import { SondLikeCounter } from './SondLikeCounter';
import { SondShareCounter } from './SondShareCounter';

/** The five counters, the latest comment and the comment input. */
export function OpinonFooter({ opinion, sourceFrom, isDetail, role }: CardSetting & { opinion: OpinionRecord }) {
  const commented = useWithPending(opinion);
  const [isSuggesting, setSuggesting] = useState(false);
  const com_type = isSuggesting ? 's' : 'c';
  const latest = isDetail ? null : commented.last_comment;
  return (
    <PlainView style={styles.footer}>
      <PlainView style={styles.counters}>
        <SondLikeCounter opinion={opinion} />
        <SondSuggestCounter opinion={commented} isOn={isSuggesting} onPress={() => setSuggesting(!isSuggesting)} />
        <SondVoteCounter opinion={opinion} />
        <SondCommentCounter opinion={commented} sourceFrom={sourceFrom} />
        <SondShareCounter opinion={opinion} />
      </PlainView>
      {latest && (
        <ErrorBoundary key={latest.com_id} resetKey={latest}>
          <Comment opinion={opinion} comment={latest} role={role} sourceFrom={sourceFrom} />
        </ErrorBoundary>
      )}
      <CommentInput key={com_type} opinion={opinion} com_type={com_type} sourceFrom={sourceFrom} />
    </PlainView>
  );
}

const styles = StyleSheet.create({
  footer: { paddingHorizontal: space.screenEdge, paddingTop: space.m },
  counters: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', paddingHorizontal: space.xs },
});
