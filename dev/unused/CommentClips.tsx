/*
 * Renders one comment with its like, delete, reply and edit actions, and reports the results to
 * the clip's screen through optional callbacks. A like runs as an optimistic change: toggleLike
 * builds it, changeComment applies it, and the server's answer then updates the opinion. The reply
 * and edit fields get the same callbacks, so the screen hears of those changes too.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { call } from '@/core/api/call';
import { changeComment } from '@/core/cache/optimistic';
import { reactionChange } from '@/core/reactions/react';
import { useOptimisticRecord } from '@/core/cache/optimisticRecords';
import { ownReactionRecord } from '@/core/reactions/reactionTypes';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { useSession } from '@/core/session/session';
import { Touch } from '@/core/ui/Touch';
import { LikeLabel } from '@/comments/ActionLabel';
import type { CommentChangeAnswer } from '@/comments/api';
import { CommentActions } from '@/comments/CommentActions';
import { CommentBubble } from '@/comments/CommentBubble';
import { mayDelete } from '@/comments/content';
import { removeComment } from '@/comments/removeComment';
import { type ClipCallbacks, CommentInputClips } from './CommentInputClips';
import { pushLike } from './clipPushes';

type Props = ClipCallbacks & {
  opinion: OpinionRecord;
  comment: CommentRecord;
  /** The viewer's role in the opinion's agora. */
  role?: number;
  deleteClipsComment?: () => void;
};

/** Likes a comment without a reaction type. */
const likeComment = ({ com_sond, com_id }: CommentRecord) =>
  call<CommentChangeAnswer>('api/soutiens', {
    method: 'POST',
    body: { sout_opinion: Number(com_sond), sout_comment: com_id },
  });

/**
 * Works out the direction from the viewer's own reaction: with one, the change removes it (null),
 * without one, it adds a LIKE. Any reaction type counts as liked, so a tap on a comment with
 * another reaction removes that reaction.
 */
function toggleLike(comment: CommentRecord, updateOpinion: ClipCallbacks['updateOpinion']) {
  const isLiked = !!ownReactionRecord(comment);
  const change = reactionChange(comment, isLiked ? null : 'LIKE');
  return changeComment(comment, {
    ...change,
    // Stands after the spread, so it replaces the `send` of reactionChange. Only a new like takes
    // the separate request of likeComment; a removal still goes through `change.send`.
    async send(row) {
      const answer = (await (isLiked ? change.send(row) : likeComment(row))) as CommentChangeAnswer;
      if (answer.opinion) updateOpinion?.(answer.opinion);
      // Runs after the awaited request, so a failed like notifies nobody. Removing a like sends no
      // push either.
      if (!isLiked) pushLike(row);
      return answer;
    },
  });
}

/** A comment under a clip. It has a simple like, and no poll. */
export const CommentClips = memo(function CommentClips({
  opinion,
  comment: record,
  role,
  deleteClipsComment,
  ...callbacks
}: Props) {
  // The rest of the component uses this version, matched by com_id, instead of the prop, so a
  // pending like shows before the server has answered.
  const comment = useOptimisticRecord(record, 'com_id');
  const viewer = useSession(({ user }) => user.user_id);

  // If removeComment rejects, neither callback runs. Otherwise the opinion is updated first, if
  // one came back, and deleteClipsComment follows.
  async function remove() {
    const changed = await removeComment(comment);
    if (changed) callbacks.updateOpinion?.(changed);
    deleteClipsComment?.();
  }

  // The inputs are render functions because CommentActions supplies `sended`. Without the right to
  // delete, onDelete is undefined rather than a function that does nothing.
  return (
    <View>
      <CommentBubble comment={comment} suggesterLength={22} />
      <CommentActions
        comment={comment}
        like={
          <Touch
            role="checkbox"
            aria-checked={!!ownReactionRecord(comment)}
            onPress={() => toggleLike(comment, callbacks.updateOpinion)}
            style={styles.like}
          >
            <LikeLabel comment={comment} />
          </Touch>
        }
        hasReplied={comment.subcomments_count > 0}
        mayReport={viewer !== opinion.sond_user}
        onDelete={mayDelete(viewer, opinion, comment, role) ? remove : undefined}
        replyInput={(sended) => (
          <CommentInputClips opinion={opinion} replyTo={comment} sended={sended} {...callbacks} />
        )}
        editInput={(sended) => <CommentInputClips opinion={opinion} edited={comment} sended={sended} {...callbacks} />}
      />
    </View>
  );
});

const styles = StyleSheet.create({ like: { justifyContent: 'center' } });
