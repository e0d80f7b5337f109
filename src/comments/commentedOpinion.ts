import { shallow } from 'zustand/shallow';
import type { OpinionRecord } from '@/core/records/opinions';

const READ = ['sond_id', 'sond_user', 'sond_caption', 'sond_finished_at', 'can_user_vote'] as const;

/** All that a comment's row knows of its opinion. */
export type CommentedOpinion = Pick<OpinionRecord, (typeof READ)[number]>;

type RowProps = { opinion: CommentedOpinion };

/** For `memo`: a like or a vote on the opinion redraws none of its comments. */
export const isSameRow = ({ opinion: before, ...had }: RowProps, { opinion, ...has }: RowProps) =>
  shallow(had, has) && READ.every((field) => before[field] === opinion[field]);
