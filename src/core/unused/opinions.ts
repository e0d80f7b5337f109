import type { OpinionRecord, Vote } from '../records/opinions';
import { rowsBy } from './rows';

export const opinionRows = rowsBy((opinion: { sond_id?: number }) => opinion.sond_id);

/** The opinion after the user has voted. The added vote doesn't contain the choice. */
export const withVote = (opinion: OpinionRecord): OpinionRecord => ({
  ...opinion,
  votes_count: opinion.votes_count + 1,
  get_user_vote: [{ vote_opinion: String(opinion.sond_id) } as unknown as Vote],
});
