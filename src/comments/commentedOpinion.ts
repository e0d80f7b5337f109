import { shallow } from 'zustand/shallow';
import type { OpinionRecord } from '@/core/records/opinions';

const FIELDS = ['sond_id', 'sond_user', 'sond_caption', 'sond_finished_at', 'can_user_vote'] as const;

/** The fields of an opinion that its comments need. */
export type CommentedOpinion = Pick<OpinionRecord, (typeof FIELDS)[number]>;

type RowProps = { opinion: CommentedOpinion };

/** For `memo`: a like or a vote on the opinion doesn't re-render its comments. */
export const isSameRow = (before: RowProps, after: RowProps) =>
  shallow({ ...before, opinion: null }, { ...after, opinion: null }) &&
  FIELDS.every((field) => before.opinion[field] === after.opinion[field]);
