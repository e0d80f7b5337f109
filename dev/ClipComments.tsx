/*
 * Renders both clip components with callbacks that do nothing but add their own name to a list,
 * which is printed underneath in the order of the calls.
 */
import { useState } from 'react';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { Text } from '@/core/ui/Text';
import { CommentClips } from './unused/CommentClips';
import { CommentInputClips } from './unused/CommentInputClips';

/** Two components that no screen uses. The line below them shows the callbacks that were called. */
export function ClipComments({ opinion, comment }: { opinion: OpinionRecord; comment: CommentRecord }) {
  const [calls, setCalls] = useState<string[]>([]);
  // Returns a handler for one name. It appends through the updater form, so several calls before
  // the next render are all kept. After two calls the line reads, for example, "Called:
  // updateOpinion, sendClipsComment".
  const recordCall = (name: string) => () => setCalls((names) => [...names, name]);
  const callbacks = {
    updateOpinion: recordCall('updateOpinion'),
    updateComment: recordCall('updateComment'),
    sendClipsComment: recordCall('sendClipsComment'),
  };
  return (
    <>
      <CommentClips
        key={comment.com_id}
        opinion={opinion}
        comment={comment}
        deleteClipsComment={recordCall('deleteClipsComment')}
        {...callbacks}
      />
      <CommentInputClips opinion={opinion} {...callbacks} />
      <Text type="note">{`Called: ${calls.join(', ') || 'nothing'}`}</Text>
    </>
  );
}
