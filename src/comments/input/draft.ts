import type { MediaFile } from '@/platform/mediaFile';
import type { OpinionSource } from '@/core/navigation/routes';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';

/** What is written to: an opinion, a comment that is answered, or one that is edited. */
export type CommentTarget = {
  opinion: Pick<OpinionRecord, 'sond_id' | 'sond_caption'>;
  com_type: CommentRecord['com_type'];
  replyTo?: CommentRecord;
  edited?: CommentRecord;
  sourceFrom?: OpinionSource;
  /** On the opinion's own screen, where nothing is shown ahead of the answer. */
  isOnDetail?: boolean;
  /** Hears of a success, with the text as it was sent; also where the input has gone meanwhile. */
  onAnswer?: (answer: SendAnswer, text: string) => void;
};

/** Of a new comment: the opinion, and the device tokens of the people mentioned. Of an edit: the comment. */
export type SendAnswer = { opinion?: OpinionRecord; tagged_users?: string[]; comment?: CommentRecord };

export type Attached = MediaFile & { isVoice?: boolean };

export type CommentDraft = {
  /** With its markup. */
  text: string;
  file?: Attached;
  /** Only while the poll is open. */
  choices?: string[];
};

export const targetKey = ({ opinion, com_type, replyTo, edited }: CommentTarget) =>
  [opinion.sond_id, com_type, replyTo?.com_id, edited?.com_id].join('/');

/** The top-level comment under which it is written; 0 = none. */
export function topLevelIdOf({ replyTo, edited }: CommentTarget): number {
  const about = edited ?? replyTo;
  return about ? about.com_parent || about.com_id : 0;
}

export const textOf = ({ text, file }: CommentDraft) => (file?.isVoice ? 'Commentaire audio' : text);

export const isEmptyComment = (draft?: CommentDraft) => !draft?.text && !draft?.file;

export const isBlank = ({ text, file }: CommentDraft) => !text.trim() && file?.kind !== 'audio';

/** Voice notes in milliseconds, videos in seconds; other apps expect 1000 of any other sound. */
export function durationOf({ kind, isVoice, seconds = 0 }: Attached): number | undefined {
  if (kind === 'audio') return isVoice ? Math.round(seconds * 1000) : 1000;
  return kind === 'video' ? seconds : undefined;
}
