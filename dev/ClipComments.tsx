import { useState } from 'react';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { Text } from '@/core/ui/Text';
import { CommentClips } from './unused/CommentClips';
import { CommentInputClips } from './unused/CommentInputClips';

/** No screen shows these two. The line beneath tells what their host has heard. */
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
