import { DEFAULT_TIMEOUT_MS } from '@/core/api/ApiFailure';
import { filePart, formOf, type FormPart, thumbnailPart } from '@/core/api/form';
import { segment } from '@/core/api/segment';
import { upload, type UploadOptions } from '@/core/api/upload';
import type { CommentRecord, OpinionRecord } from '@/core/records/opinions';
import { type CommentDraft, type CommentTarget, durationOf, textOf, topLevelIdOf } from './draft';

function commonFields(target: CommentTarget, writer: number, text: string): FormPart[] {
  const related = target.edited ?? target.replyTo;
  return [
    // For a reply, the author of the comment it answers. The server knows the writer by the token.
    ['com_user', related?.com_user ?? writer],
    ['com_sond', target.opinion.sond_id],
    ['com_type', target.com_type],
    ['com_text', text],
    ['com_parent', topLevelIdOf(target)],
    ['sub_com_id', related?.com_id],
  ];
}

/** An upload without a file gets the timeout of a normal call. */
const timeoutOf = ({ file }: CommentDraft) => (file ? undefined : DEFAULT_TIMEOUT_MS);

export async function storeComment(
  target: CommentTarget,
  com_user: number,
  draft: CommentDraft,
  options: UploadOptions,
) {
  const { file, choices = [] } = draft;
  const form = await formOf([
    ...commonFields(target, com_user, textOf(draft)),
    ...choices.map((choice, index): FormPart => [`opt_libelle${index + 1}`, choice.trim() ? choice : null]),
    ['attachment', file && filePart(file, 'attachment')],
    ['attachement_type', file?.kind],
    ['attachement_duration', file && durationOf(file)],
    ['attachement_thumbnail', file && thumbnailPart(file, 'thumbnail')],
  ]);
  return upload<{ opinion?: OpinionRecord }>('api/comments/v2/store', form, {
    ...options,
    timeoutMs: timeoutOf(draft),
  });
}

/** The server expects fewer fields than for a new comment: no poll, and a duration only for videos. */
export async function editComment(
  target: CommentTarget,
  edited: CommentRecord,
  draft: CommentDraft,
  options: UploadOptions,
) {
  const { file, text } = draft;
  const form = await formOf([
    ...commonFields(target, edited.com_user, text),
    ['attachment', file && filePart(file)],
    ['attachement_type', file?.kind],
    ['attachement_thumbnail', file && thumbnailPart(file, 'thumbnail')],
    ['attachement_duration', file?.kind === 'video' ? durationOf(file) : null],
  ]);
  const path = `api/comments/${segment(edited.com_id)}?_method=PUT`;
  return upload<{ comment?: CommentRecord }>(path, form, { ...options, timeoutMs: timeoutOf(draft) });
}
