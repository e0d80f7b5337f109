import { type ComponentProps, memo } from 'react';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { CommentInput } from '@/comments/input/CommentInput';
import { pushComment } from './clipPushes';

/** Callbacks for the screen of a clip. */
export type ClipCallbacks = {
  /** Called with the opinion of each answer that contains one. */
  updateOpinion?: (opinion: OpinionRecord) => void;
  /** Called after an edit. */
  updateComment?: (comment: CommentRecord) => void;
  sendClipsComment?: () => void;
};

type Props = Omit<ComponentProps<typeof CommentInput>, 'onAnswer'> & ClipCallbacks & { opinion: OpinionRecord };

/** The comment field under a clip. It notifies its screen and the users concerned. */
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
