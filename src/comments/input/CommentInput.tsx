import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';

type Props = {
  opinion: OpinionRecord;
  com_type?: CommentRecord['com_type'];
  /** The comment that is answered. */
  replyTo?: CommentRecord;
  /** The comment that is edited. */
  edited?: CommentRecord;
  /** The host may close. */
  sended?: () => void;
};

/** Writes a comment, a suggestion, a reply or an edit. */
export function CommentInput(_props: Props) {
  return null;
}
