import { agoraKeys, bookmarkKeys, opinionKeys } from './keys';
import { patchEverywhere, patchOpinion, withChangedFields } from './patchers';
import { clearCache, queryClient } from './queryClient';

const row = { sond_id: 1, com_id: 1, votes_count: 3 };
const other = { sond_id: 2, com_id: 2 };
const feed = opinionKeys.list('Recent');

beforeEach(clearCache);

it('merges an answer into every list, and keeps the fields that the answer lacks', () => {
  const share = { ...row, user: { user_id: 7 }, shared_opinion_data: other, sond_views: 4 };
  const keys = [feed, bookmarkKeys.bookmarks(7), ['last-opinions-home']];
  keys.forEach((key) => queryClient.setQueryData(key, { opinions: [share] }));
  patchOpinion({ ...row, votes_count: 9, user: null as never, shared_opinion_data: null });
  keys.forEach((key) => expect(queryClient.getQueryData(key)).toEqual({ opinions: [{ ...share, votes_count: 9 }] }));
});

test('a new agora title shows in the agora, on its opinions and in re-shares of them', () => {
  const named = (ago_title: string) => {
    const agora = { ago_id: 4, ago_title };
    const opinion = { sond_id: 1, agora };
    const reshare = { ...opinion, shared_opinion_data: opinion };
    return { feed: [{ ...opinion, shared_opinion_data: reshare }], mine: [agora] };
  };
  const [before, after] = [named('Green'), named('Blue')];
  const others = { sond_id: 2, agora: { ago_id: 5, ago_title: 'Green' } };
  queryClient.setQueryData(feed, [...before.feed, others]);
  queryClient.setQueryData(agoraKeys.mine, before.mine);
  patchEverywhere('agora', (copy) =>
    copy.ago_id === 4 ? withChangedFields(copy, { ago_title: 'Blue', ago_private: 1 }) : copy,
  );
  expect(queryClient.getQueryData(feed)).toEqual([...after.feed, others]);
  expect(queryClient.getQueryData(agoraKeys.mine)).toEqual(after.mine);
});
