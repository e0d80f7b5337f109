import { CommentInput } from '@/comments/input/CommentInput';
import type { OpinionSource } from '@/core/navigation/routes';
import type { OpinionRecord } from '@/core/records/opinions';
import { OpinionBody } from '../body/OpinionBody';

/** What the screen knows and the record doesn't. */
export type CardSetting = {
  /** The list that it stands in, or that its detail was opened from. It decides what is offered, never where a change goes. */
  sourceFrom?: OpinionSource;
  /** On the opinion's own screen. */
  isDetail?: boolean;
  /** The viewer's role in the agora whose list this is. */
  role?: number;
  /** The viewer has muted the author whose profile this is. */
  isUserMuted?: boolean;
};

/** One opinion, whole. */
export function Opinion({ opinion }: CardSetting & { opinion: OpinionRecord }) {
  return (
    <>
      <OpinionBody opinion={opinion} />
      <CommentInput opinion={opinion} com_type="c" />
    </>
  );
}
