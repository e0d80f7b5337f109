import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { call } from '../api/call';
import { changeComment, changeOpinion } from '../cache/optimistic';
import { toTimestamp } from '../format/dates';
import { sendPushToUser } from '../push/sendPushToUser';
import type { CommentRecord, OpinionRecord, Vote, VoteAnswer } from '../records/opinions';
import { session } from '../session/session';

/** An opinion or a comment that has choices. */
export type Poll = Pick<OpinionRecord, 'options' | 'votes_count' | 'get_user_vote'>;

/** No composer writes more. What was sent by hand may hold hundreds: none beyond these is drawn. */
export const MOST_CHOICES = 6;

/** The `opt_id` that holds the viewer's vote. */
export const ownChoice = ({ get_user_vote }: Poll): number | undefined => get_user_vote?.[0]?.vote_option;

/** A choice's part of all votes, from 0 to 1. */
export const shareOfVotes = (votes: number, total: number) => (total > 0 ? Math.min(1, (votes || 0) / total) : 0);

const plus = (count: number, more: number) => Math.max(0, (Number(count) || 0) + more);

function withVote(opinion: OpinionRecord, vote: Vote): OpinionRecord {
  const before = ownChoice(opinion);
  const options = opinion.options.map((option) => {
    const more = Number(option.opt_id === vote.vote_option) - Number(option.opt_id === before);
    return more ? { ...option, votes_count: plus(option.votes_count, more) } : option;
  });
  return { ...opinion, options, votes_count: plus(opinion.votes_count, before ? 0 : 1), get_user_vote: [vote] };
}

type Terms = Pick<OpinionRecord, 'sond_id' | 'sond_finished_at' | 'can_user_vote'>;

/** Tells the user where the opinion takes no vote, in its own poll or in those of its comments. */
function takesVotes({ sond_finished_at, can_user_vote }: Terms): boolean {
  if (toTimestamp(sond_finished_at) <= Date.now()) {
    showAlert(text('opinion:opinionHasExpired'), text('opinion:youCannotVoteOnThisOpinionAsItExpired'));
    return false;
  }
  const isAllowed = !!(can_user_vote ?? true);
  if (!isAllowed) showAlert(text('opinion:sorry'), text('opinion:youAreNotAllowedToVote'));
  return isAllowed;
}

type Ballot = { vote_opinion: number; vote_comment?: number; vote_option: number };
type Words = (inLanguage: (french: string, english: string) => string) => { deed: string; body: string };

/** The poll's author hears of everybody's first vote. */
async function postVote(ballot: Ballot, author: number, words: Words) {
  const answer = await call<VoteAnswer>('api/votes', { method: 'POST', body: ballot });
  const { user_id, user_surname, user_name } = session.state().user;
  if (!answer.already_voted && author !== user_id) {
    void sendPushToUser(author, (inLanguage) => {
      const { deed, body } = words(inLanguage);
      const title = `${user_surname ?? ''} ${user_name ?? ''} ${deed}`;
      return { title, body, path: `/opinion/select/0/${ballot.vote_opinion}` };
    });
  }
  return answer;
}

/** Casts or moves the viewer's vote. It shows at once. */
export async function vote(opinion: OpinionRecord, vote_option: number): Promise<void> {
  if (!takesVotes(opinion)) return;
  const ballot = { vote_option, vote_opinion: opinion.sond_id };
  const now = new Date();
  const pending: Vote = {
    ...ballot,
    vote_id: now.getTime(),
    vote_comment: null,
    vote_user: session.state().user.user_id,
    vote_country: 1,
    vote_created: now.toISOString(),
    vote_updated: now.toISOString(),
  };
  await changeOpinion(opinion, {
    dedupeKey: 'vote',
    optimisticUpdate: (row) => withVote(row, pending),
    send: ({ sond_user }) =>
      postVote(ballot, sond_user, (inLanguage) => ({
        deed: inLanguage('a voté:', 'voted'),
        body: inLanguage('Voir le vote', 'See the vote'),
      })),
  });
}

/** The same in the poll of a comment. It shows with the answer. */
export async function voteInComment(opinion: Terms, comment: CommentRecord, vote_option: number) {
  if (!takesVotes(opinion)) return;
  const ballot = { vote_opinion: opinion.sond_id, vote_comment: comment.com_id, vote_option };
  await changeComment(comment, {
    dedupeKey: 'vote',
    send: ({ com_user }) =>
      postVote(ballot, com_user, () => ({ deed: 'a voté votre commentaire', body: 'Voir le vote' })),
  });
}
