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

/** The highest number of choices that a user can add to a poll. If the server sends more, the others aren't shown. */
export const MAX_CHOICES = 6;

/** The `opt_id` of the user's choice. */
export const ownChoice = ({ get_user_vote }: Poll): number | undefined => get_user_vote?.[0]?.vote_option;

/** The share of a choice in all votes, from 0 to 1. */
export const shareOfVotes = (votes: number, total: number) => (total > 0 ? Math.min(1, (votes || 0) / total) : 0);

const addTo = (count: number, more: number) => Math.max(0, (Number(count) || 0) + more);

function withVote(opinion: OpinionRecord, vote: Vote): OpinionRecord {
  const previousChoice = ownChoice(opinion);
  const options = opinion.options.map((option) => {
    const isChosen = option.opt_id === vote.vote_option;
    const wasChosen = option.opt_id === previousChoice;
    if (isChosen === wasChosen) return option;
    return { ...option, votes_count: addTo(option.votes_count, isChosen ? 1 : -1) };
  });
  const votes_count = addTo(opinion.votes_count, previousChoice ? 0 : 1);
  return { ...opinion, options, votes_count, get_user_vote: [vote] };
}

type VotingRules = Pick<OpinionRecord, 'sond_id' | 'sond_finished_at' | 'can_user_vote'>;

/** Whether the user may vote in the poll of an opinion or of its comments. If not, shows why. */
function mayVote({ sond_finished_at, can_user_vote }: VotingRules): boolean {
  if (toTimestamp(sond_finished_at) <= Date.now()) {
    showAlert(text('opinion:opinionHasExpired'), text('opinion:youCannotVoteOnThisOpinionAsItExpired'));
    return false;
  }
  const isAllowed = !!(can_user_vote ?? true);
  if (!isAllowed) showAlert(text('opinion:sorry'), text('opinion:youAreNotAllowedToVote'));
  return isAllowed;
}

type Ballot = { vote_opinion: number; vote_comment?: number; vote_option: number };
type PushTexts = (inLanguage: (french: string, english: string) => string) => { action: string; body: string };

/** Sends the vote, and a push notification to the author if it is the user's first vote in this poll. */
async function postVote(ballot: Ballot, author: number, pushTexts: PushTexts) {
  const answer = await call<VoteAnswer>('api/votes', { method: 'POST', body: ballot });
  const { user_id, user_surname, user_name } = session.state().user;
  if (!answer.already_voted && author !== user_id) {
    void sendPushToUser(author, (inLanguage) => {
      const { action, body } = pushTexts(inLanguage);
      const title = `${user_surname ?? ''} ${user_name ?? ''} ${action}`;
      return { title, body, path: `/opinion/select/0/${ballot.vote_opinion}` };
    });
  }
  return answer;
}

/** Votes, or changes the user's vote. An optimistic update shows it immediately. */
export async function vote(opinion: OpinionRecord, vote_option: number): Promise<void> {
  if (!mayVote(opinion)) return;
  const ballot = { vote_option, vote_opinion: opinion.sond_id };
  const now = new Date();
  // Shown until the server's answer, which contains the real id and country.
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
        action: inLanguage('a voté:', 'voted'),
        body: inLanguage('Voir le vote', 'See the vote'),
      })),
  });
}

/** Votes in the poll of a comment, without an optimistic update. */
export async function voteInComment(opinion: VotingRules, comment: CommentRecord, vote_option: number) {
  if (!mayVote(opinion)) return;
  const ballot = { vote_opinion: opinion.sond_id, vote_comment: comment.com_id, vote_option };
  await changeComment(comment, {
    dedupeKey: 'vote',
    send: ({ com_user }) =>
      postVote(ballot, com_user, () => ({ action: 'a voté votre commentaire', body: 'Voir le vote' })),
  });
}
