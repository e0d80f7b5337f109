import { fileKind } from '@/core/media/fileKinds';
import type { CommentRecord } from '@/core/records/opinions';
import type { CommentedOpinion } from './commentedOpinion';

/** What stands in place of a text: on old rows, and on a voice note. */
const NO_WORDS = ['undefined', 'Commentaire audio'];

export const commentWords = ({ com_text }: CommentRecord) => (!com_text || NO_WORDS.includes(com_text) ? '' : com_text);

/** Old rows don't tell the kind of their file: its extension does. */
export function attachmentKind({ attachment, attachement_type }: CommentRecord) {
  if (!attachment) return null;
  if (attachement_type) return attachement_type;
  if (/\.m4a$/i.test(attachment)) return 'audio';
  return /\.(webm|wmf)$/i.test(attachment) ? 'video' : fileKind(attachment);
}

/** No longer than `maximum`, its dots included. An emoji is not cut in half. */
export const useTrim = (text: string, maximum = 30) =>
  text.length > maximum ? `${text.slice(0, maximum - 3).replace(/[\ud800-\udbff]$/, '')}...` : text;

const ADMINISTRATOR = 2;

/** `role` is the viewer's in the opinion's agora. */
export const mayDelete = (viewer: number, opinion: CommentedOpinion, comment: CommentRecord, role?: number) =>
  viewer === comment.com_user || viewer === opinion.sond_user || role === ADMINISTRATOR;
