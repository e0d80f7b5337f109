/*
 * Requests the comments in a single call and checks the rows with isComment before returning them.
 */
import { isComment } from '@/comments/api';
import { call } from '@/core/api/call';
import { validRows } from '@/core/api/checks';
import { segment } from '@/core/api/segment';
import type { CommentRecord } from '@/core/records/opinions';

/** All comments of an opinion, without paging. */
export async function fetchAllComments(sond_id: number): Promise<CommentRecord[] | undefined> {
  const path = `api/opinions/allcomments/${segment(sond_id)}`;
  const { comments } = await call<{ comments?: CommentRecord[] }>(path, { withoutSuccessFlag: true });
  // Without `comments` in the answer the result is undefined, which callers must tell apart from
  // an empty list.
  return comments && validRows(comments, isComment);
}
