import { useState } from 'react';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { Text } from '@/core/ui/Text';
import { CommentClips } from './unused/CommentClips';
import { CommentInputClips } from './unused/CommentInputClips';

/** Two components that no screen uses. The line below them shows the callbacks that were called. */
export function ClipComments({ opinion, comment }: { opinion: OpinionRecord; comment: CommentRecord }) {
  const [heard, setHeard] = useState<string[]>([]);
  const hear = (name: string) => () => setHeard((names) => [...names, name]);
  const callbacks = {
    updateOpinion: hear('updateOpinion'),
    updateComment: hear('updateComment'),
    sendClipsComment: hear('sendClipsComment'),
  };
  return (
    <>
      <CommentClips
        key={comment.com_id}
        opinion={opinion}
        comment={comment}
        deleteClipsComment={hear('deleteClipsComment')}
        {...callbacks}
      />
      <CommentInputClips opinion={opinion} {...callbacks} />
      <Text type="note">{`Heard: ${heard.join(', ') || 'nothing'}`}</Text>
    </>
  );
}
