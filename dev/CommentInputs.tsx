/*
 * Shows the comment input in its variants, followed by the parts it has for attachments, polls and
 * recordings. The full inputs get just the opinion and a comment. The loose parts below them share
 * one sample draft, which they change through the same function.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { AttachmentBar } from '@/comments/input/AttachmentBar';
import { AudioPreview } from '@/comments/input/AudioPreview';
import { RecorderControls } from '@/comments/input/CommentAudio';
import { CommentInputOptions } from '@/comments/input/CommentInputOptions';
import { CommentInput } from '@/comments/input/CommentInput';
import type { CommentDraft } from '@/comments/input/draft';
import { styles } from '@/comments/input/styles';
import type { OpinionRecord } from '@/core/records/opinions';
import { space } from '@/core/theme/size';
import { mediaFile } from '@/platform/mediaFile';

export function CommentInputs({ opinion, sound }: { opinion: OpinionRecord; sound?: string | null }) {
  // Starts with a sound, if there is one, and three empty choices, so that the audio preview and
  // the poll options are visible without a press. A null or missing sound leaves the file
  // undefined, and the preview is left out.
  const [draft, setDraft] = useState<CommentDraft>({
    text: '',
    file: sound ? mediaFile(sound) : undefined,
    choices: ['', '', ''],
  });
  // Merges into the draft of the current render, so fields that change together belong in one
  // call. Removing the audio, for instance, clears `file` and keeps the text and the choices.
  const change = (fields: Partial<CommentDraft>) => setDraft({ ...draft, ...fields });
  // Serves as the comment to reply to and as the one being edited. Without it, both of those
  // inputs are left out.
  const comment = opinion.last_comment;
  return (
    <View style={{ gap: space.xs }}>
      <CommentInput opinion={opinion} />
      {/* For a suggestion. */}
      <CommentInput opinion={opinion} com_type="s" />
      {comment && <CommentInput opinion={opinion} replyTo={comment} />}
      {comment && <CommentInput opinion={opinion} edited={comment} />}
      {draft.file?.kind === 'audio' && (
        <AudioPreview uri={draft.file.uri} onRemove={() => change({ file: undefined })} />
      )}
      <AttachmentBar draft={draft} offersPoll onChange={change} draftKey="sample" />
      {draft.choices && <CommentInputOptions choices={draft.choices} onChange={(choices) => change({ choices })} />}
      {/* Only its appearance. The recorder itself would start recording when the page opens. */}
      <View style={styles.row}>
        <RecorderControls seconds={65} onStop={() => undefined} onDiscard={() => undefined} />
      </View>
    </View>
  );
}
