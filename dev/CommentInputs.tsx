import { useState } from 'react';
import { View } from 'react-native';
import { AttachmentBar } from '@/comments/input/AttachmentBar';
import { CommentInputOptions } from '@/comments/input/CommentInputOptions';
import { CommentInput } from '@/comments/input/CommentInput';
import type { Draft } from '@/comments/input/draft';
import type { OpinionRecord } from '@/core/records/opinions';

export function CommentInputs({ opinion }: { opinion: OpinionRecord }) {
  const [draft, setDraft] = useState<Draft>({ text: '', choices: ['', '', ''] });
  const change = (fields: Partial<Draft>) => setDraft({ ...draft, ...fields });
  const comment = opinion.last_comment;
  return (
    <View>
      <CommentInput opinion={opinion} />
      <CommentInput opinion={opinion} com_type="s" />
      {comment && <CommentInput opinion={opinion} replyTo={comment} />}
      {comment && <CommentInput opinion={opinion} edited={comment} />}
      <AttachmentBar draft={draft} offersPoll onChange={change} onCompressing={() => undefined} />
      {draft.choices && <CommentInputOptions choices={draft.choices} onChange={(choices) => change({ choices })} />}
    </View>
  );
}
