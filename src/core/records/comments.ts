import type { CommentRecord, OpinionRecord } from './opinions';
import type { Answer, PageEnvelope } from './page';

export type { CommentRecord };

export type CommentsAnswer = { datas: PageEnvelope<CommentRecord> };

/** `tagged_users` are the device tokens of the people mentioned. */
export type CommentSentAnswer = Answer<{ opinion: OpinionRecord; tagged_users: string[] }>;

export type CommentEditedAnswer = Answer<{ comment: CommentRecord }>;

/** The opinion comes with a refusal too. */
export type CommentDeletedAnswer = { success: boolean; opinion: OpinionRecord };
