import { type CommentedOpinion, isSameRow } from './commentedOpinion';

const opinion = { sond_id: 1, sond_user: 2, soutiens_count: 0, can_user_vote: true } as unknown as CommentedOpinion;
const row = { opinion, comment: { com_id: 3 } };

it.each([
  ['a like on its opinion', { opinion: { ...opinion, soutiens_count: 1 } }, false],
  ['the end of the right to vote', { opinion: { ...opinion, can_user_vote: false } }, true],
  ['a change of its comment', { comment: { com_id: 3 } }, true],
])('re-renders a row only if needed: %s', (_, change, isRerendered) => {
  expect(isSameRow(row, { ...row, ...change } as typeof row)).toBe(!isRerendered);
});
