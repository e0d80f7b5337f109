/*
 * Tests voting against a local back end, with dialogs and push notifications mocked. Before each
 * test a poll in which the signed-in user can still vote is loaded and put into the cache as its
 * only row. `vote` then changes that row optimistically, and `shown()` measures the result as a
 * difference from `before`, so the tests don't depend on the poll's actual counts.
 */
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { dev, signInAs, withLocalBackEnd } from '../../../tests/localBackEnd';
import { wait } from '../../../tests/time';
import { loadPage } from '../api/pages';
import { opinionKeys } from '../cache/keys';
import { queryClient } from '../cache/queryClient';
import { optimisticRecord } from '../cache/optimisticRecords';
import { sendPushToUser } from '../push/sendPushToUser';
import type { OpinionRecord } from '../records/opinions';
import { ownChoice, vote } from './vote';

jest.mock('@/platform/dialogs');
jest.mock('../push/sendPushToUser');

withLocalBackEnd();

const key = opinionKeys.list('Home');
const poll = () => optimisticRecord(queryClient.getQueryData<OpinionRecord[]>(key)![0]!, 'sond_id');
const choice = (index: number) => poll().options[index]!.opt_id;
let before: OpinionRecord;

/** The user's choice, and how many votes the first two choices and the whole poll have gained in the test. */
const shown = () => ({
  ownChoice: ownChoice(poll()),
  gained: [0, 1].map((index) => poll().options[index]!.votes_count - before.options[index]!.votes_count),
  gainedInTotal: poll().votes_count - before.votes_count,
});
/**
 * The expected results are functions because `choice` reads the cache, which is only filled in
 * `beforeEach`.
 */
const noVote = () => ({ ownChoice: undefined, gained: [0, 0], gainedInTotal: 0 });
const voteForFirst = () => ({ ownChoice: choice(0), gained: [1, 0], gainedInTotal: 1 });
const voteForSecond = () => ({ ownChoice: choice(1), gained: [0, 1], gainedInTotal: 1 });

beforeEach(async () => {
  // Without this, notifications and alerts of earlier tests would count in the later ones.
  jest.clearAllMocks();
  await signInAs('chloe');
  const { data } = await loadPage<OpinionRecord>('api/opinions/v2/public', 'opinions', 1);
  before = data.find((row) => row.options.length && row.can_user_vote && !ownChoice(row))!;
  queryClient.setQueryData(key, [before]);
});

// Changing the vote takes 1 from the first choice and gives 1 to the second, while the total stays
// at 1 more than before. The first vote isn't awaited, so the change is made while it is still
// pending.
test('a vote and its change show immediately and stay after the answers; the author gets one notification', async () => {
  void vote(poll(), choice(0));
  expect(shown()).toEqual(voteForFirst());
  const changed = vote(poll(), choice(1));
  expect(shown()).toEqual(voteForSecond());
  await changed;
  await vote(poll(), choice(1)); // the same vote again adds nothing
  expect(shown()).toEqual(voteForSecond());
  expect(jest.mocked(sendPushToUser).mock.calls.map(([to]) => to)).toEqual([before.sond_user]);
});

test('a vote whose answer was lost is found by the first reload', async () => {
  // The rule applies to one request only, so the vote's answer is lost but what follows gets
  // through.
  await dev('rule', { method: 'POST', path: 'api/votes', lose: true, times: 1 });
  await vote(poll(), choice(0));
  await wait();
  expect(shown()).toEqual(voteForFirst());
});

test('a refused vote is removed again', async () => {
  await dev('rule', { method: 'POST', path: 'api/votes', body: { success: false } });
  await vote(poll(), choice(0));
  await wait();
  expect(shown()).toEqual(noVote());
  // `postVote` notifies the author only after it has the answer, so a call that fails doesn't get
  // that far.
  expect(sendPushToUser).not.toHaveBeenCalled();
});

// `vote` returns before it touches the cache in these cases, so the counts stay the same. An end
// date that can't be read is treated like one that has passed.
test.each([
  [{ sond_finished_at: new Date(Date.now() - 1000).toISOString() }, 'opinion:opinionHasExpired'],
  [{ sond_finished_at: 'no date' }, 'opinion:opinionHasExpired'],
  [{ can_user_vote: 0 }, 'opinion:sorry'],
] as const)('the user cannot vote in a poll with %j, and sees why', async (fields, title) => {
  await vote({ ...poll(), ...fields }, choice(0));
  expect(shown()).toEqual(noVote());
  expect(showAlert).toHaveBeenCalledWith(text(title), expect.any(String));
});
