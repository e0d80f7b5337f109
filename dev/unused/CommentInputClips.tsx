import { type ComponentProps, memo } from 'react';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { CommentInput } from '@/comments/input/CommentInput';
import { pushComment } from './clipPushes';

/** What the screen of a clip hears of its comments. */
export type ClipCallbacks = {
  /** With the opinion of every answer that has one. */
  updateOpinion?: (opinion: OpinionRecord) => void;
  /** After an edit. */
  updateComment?: (comment: CommentRecord) => void;
  sendClipsComment?: () => void;
};

type Props = Omit<ComponentProps<typeof CommentInput>, 'onAnswer'> & ClipCallbacks & { opinion: OpinionRecord };

/** The input under a clip: it tells its screen, and the people concerned. */
export const CommentInputClips = memo(function CommentInputClips({
  updateOpinion,
  updateComment,
  sendClipsComment,
  ...input
}: Props) {
  return (
    <CommentInput
      {...input}
      onAnswer={({ opinion, comment, tagged_users }, words) => {
        if (comment) updateComment?.(comment);
        if (input.edited) return;
        if (opinion) updateOpinion?.(opinion);
        sendClipsComment?.();
        pushComment(input, words, Array.isArray(tagged_users) ? tagged_users : []);
      }}
    />
  );
});
