import { bookmarkKeys, opinionKeys, opinionScheduleKeys, profileKeys } from '../cache/keys';
import { deleteOpinionListFromBookmark } from '../cache/patchers';
import { clearCache, queryClient } from '../cache/queryClient';
import type { CommentRecord, OpinionRecord } from '../records/opinions';
import {
  deleteOpinionListFrom,
  deleteOpinionListFromProfile,
  deleteOpinionScheduleListFrom,
  updateCommentFromViewOpinion,
  updateCommentListFrom,
  updateListFrom,
  updateListFromProfile,
} from './patchers';

const row = { sond_id: 1, com_id: 1, votes_count: 3 };
const opinion = { ...row, votes_count: 9 } as unknown as OpinionRecord;
const comment = { ...row, votes_count: 9 } as unknown as CommentRecord;
const other = { sond_id: 2, com_id: 2 };
/** The row is on both pages, since new entries may push a row onto the next page between two loads. */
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

const removed: unknown[] = [];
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
  ['deleteOpinionListFrom', feed, () => deleteOpinionListFrom(queryClient, 'Recent', 1), removed, opinionKeys.lists()],
  ['deleteOpinionListFromProfile', profile, () => deleteOpinionListFromProfile(queryClient, 7, 1), removed, profile],
  [
    'deleteOpinionListFromBookmark',
    bookmarks,
    () => deleteOpinionListFromBookmark(queryClient, 7, 1),
    removed,
    bookmarks,
  ],
  [
    'deleteOpinionScheduleListFrom',
    opinionSchedule,
    () => deleteOpinionScheduleListFrom(queryClient, 1),
    removed,
    opinionSchedule,
  ],
])('%s changes every copy of the record in its list, and nothing else', (_, key, change, rows, reloaded) => {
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

it('also changes the sponsored opinions above a feed, and the opinions of a profile', () => {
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
