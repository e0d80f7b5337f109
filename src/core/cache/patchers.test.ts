import type { CommentRecord, OpinionRecord } from '../records/opinions';
import { agoraKeys, bookmarkKeys, opinionKeys, opinionScheduleKeys, profileKeys } from './keys';
import {
  deleteOpinionListFrom,
  deleteOpinionListFromBookmark,
  deleteOpinionListFromProfile,
  deleteOpinionScheduleListFrom,
  updateCommentFromViewOpinion,
  updateCommentListFrom,
  updateListFrom,
  updateListFromProfile,
  patchNamed,
  patchOpinion,
  withNews,
} from './patchers';
import { clearCache, queryClient } from './queryClient';

const row = { sond_id: 1, com_id: 1, votes_count: 3 };
const opinion = { ...row, votes_count: 9 } as unknown as OpinionRecord;
const comment = { ...row, votes_count: 9 } as unknown as CommentRecord;
const other = { sond_id: 2, com_id: 2 };
/** Pages shift between two loads: the row stands on both. */
const list = () => ({
  pages: [
    { data: [other, row], nextPage: 2 },
    { data: [row, other], nextPage: null },
  ],
  pageParams: [1, 2],
});

const refetch = jest.spyOn(queryClient, 'refetchQueries').mockResolvedValue();
beforeEach(() => {
  clearCache();
  refetch.mockClear();
});

const gone: unknown[] = [];
const feed = opinionKeys.list('Recent');
const profile = profileKeys.opinionProfile(7);
const bookmarks = bookmarkKeys.bookmarks(7);
const { opinionSchedule } = opinionScheduleKeys;

it.each([
  ['updateListFrom', feed, () => updateListFrom(queryClient, 'Recent', { opinion }), [opinion], null],
  ['updateListFromProfile', profile, () => updateListFromProfile(queryClient, 7, { opinion }), [opinion], null],
  [
    'updateCommentListFrom',
    feed,
    () => updateCommentListFrom(queryClient, 'Recent', 1, { comment }),
    [{ ...row, last_comment: comment }],
    null,
  ],
  [
    'updateCommentFromViewOpinion',
    opinionKeys.comments(5),
    () => updateCommentFromViewOpinion(queryClient, 5, { comment }),
    [comment],
    null,
  ],
  ['deleteOpinionListFrom', feed, () => deleteOpinionListFrom(queryClient, 'Recent', 1), gone, opinionKeys.lists()],
  ['deleteOpinionListFromProfile', profile, () => deleteOpinionListFromProfile(queryClient, 7, 1), gone, profile],
  ['deleteOpinionListFromBookmark', bookmarks, () => deleteOpinionListFromBookmark(queryClient, 7, 1), gone, bookmarks],
  [
    'deleteOpinionScheduleListFrom',
    opinionSchedule,
    () => deleteOpinionScheduleListFrom(queryClient, 1),
    gone,
    opinionSchedule,
  ],
])('%s changes all places of the record in its list, and nothing else', (_, key, change, rows, reloaded) => {
  change();
  expect(queryClient.getQueryCache().getAll()).toEqual([]);

  const untouched = ['opinions', 'list', { filters: 'Other' }];
  queryClient.setQueryData(untouched, list());
  queryClient.setQueryData(key, list());
  change();
  expect(queryClient.getQueryData(key)).toEqual({
    pages: [
      { data: [other, ...rows], nextPage: 2 },
      { data: [...rows, other], nextPage: null },
    ],
    pageParams: [1, 2],
  });
  expect(queryClient.getQueryData(untouched)).toEqual(list());
  expect(refetch.mock.calls).toEqual(reloaded ? [[{ queryKey: reloaded }]] : []);

  queryClient.setQueryData(key, { pages: [{ data: [other] }], pageParams: [1] });
  refetch.mockClear();
  change();
  expect(refetch).not.toHaveBeenCalled();
});

it('changes the row above a feed with the list, and the opinions of a profile', () => {
  queryClient.setQueryData(opinionKeys.sponsoredOpinions('Home'), [row]);
  queryClient.setQueryData(profile, { pages: [{ data: [row, other] }], pageParams: [1] });
  updateListFrom(queryClient, 'Home', { opinion });
  updateListFromProfile(queryClient, 7, { opinion });
  expect(queryClient.getQueryData(opinionKeys.sponsoredOpinions('Home'))).toEqual([opinion]);
  expect(queryClient.getQueryData(profile)).toMatchObject({ pages: [{ data: [opinion, other] }] });

  deleteOpinionListFrom(queryClient, 'Home', 1);
  deleteOpinionListFromProfile(queryClient, 7, 1);
  expect(queryClient.getQueryData(opinionKeys.sponsoredOpinions('Home'))).toEqual([]);
  expect(queryClient.getQueryData(profile)).toMatchObject({ pages: [{ data: [other] }] });
});

it('puts an answer into every list, and a thinner one takes nothing away', () => {
  const share = { ...row, user: { user_id: 7 }, shared_opinion_data: other, sond_views: 4 };
  const keys = [feed, bookmarks, ['last-opinions-home']];
  keys.forEach((key) => queryClient.setQueryData(key, { opinions: [share] }));
  patchOpinion({ ...opinion, user: null as never, shared_opinion_data: null });
  keys.forEach((key) => expect(queryClient.getQueryData(key)).toEqual({ opinions: [{ ...share, votes_count: 9 }] }));
});

test('a new title stands in the agora itself, on its opinions, and on those inside re-shares', () => {
  const named = (ago_title: string) => {
    const agora = { ago_id: 4, ago_title };
    const within = { sond_id: 1, agora };
    return { feed: [{ ...within, shared_opinion_data: { ...within, shared_opinion_data: within } }], mine: [agora] };
  };
  const [before, after] = [named('Green'), named('Blue')];
  const others = { sond_id: 2, agora: { ago_id: 5, ago_title: 'Green' } };
  queryClient.setQueryData(feed, [...before.feed, others]);
  queryClient.setQueryData(agoraKeys.mine, before.mine);
  patchNamed('agora', (copy) => (copy.ago_id === 4 ? withNews(copy, { ago_title: 'Blue', ago_private: 1 }) : copy));
  expect(queryClient.getQueryData(feed)).toEqual([...after.feed, others]);
  expect(queryClient.getQueryData(agoraKeys.mine)).toEqual(after.mine);
});
