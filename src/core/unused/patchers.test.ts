// No screen uses these functions any more, see `README.md`.
import type { QueryKey } from '@tanstack/react-query';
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

const feed = opinionKeys.list('Recent');
const profile = profileKeys.opinionProfile(7);
const bookmarks = bookmarkKeys.bookmarks(7);
const { opinionSchedule } = opinionScheduleKeys;

type Row = {
  name: string;
  /** The list that contains the record. */
  key: QueryKey;
  change: () => void;
  /** The changed record, or none if it was removed. */
  result: unknown[];
  /** The queries that are reloaded afterwards. */
  reloaded?: QueryKey;
};

it.each<Row>([
  {
    name: 'updateListFrom',
    key: feed,
    change: () => updateListFrom(queryClient, 'Recent', { opinion }),
    result: [opinion],
  },
  {
    name: 'updateListFromProfile',
    key: profile,
    change: () => updateListFromProfile(queryClient, 7, { opinion }),
    result: [opinion],
  },
  {
    name: 'updateCommentListFrom',
    key: feed,
    change: () => updateCommentListFrom(queryClient, 'Recent', 1, { comment }),
    result: [{ ...row, last_comment: comment }],
  },
  {
    name: 'updateCommentFromViewOpinion',
    key: opinionKeys.comments(5),
    change: () => updateCommentFromViewOpinion(queryClient, 5, { comment }),
    result: [comment],
  },
  {
    name: 'deleteOpinionListFrom',
    key: feed,
    change: () => deleteOpinionListFrom(queryClient, 'Recent', 1),
    result: [],
    reloaded: opinionKeys.lists(),
  },
  {
    name: 'deleteOpinionListFromProfile',
    key: profile,
    change: () => deleteOpinionListFromProfile(queryClient, 7, 1),
    result: [],
    reloaded: profile,
  },
  {
    name: 'deleteOpinionListFromBookmark',
    key: bookmarks,
    change: () => deleteOpinionListFromBookmark(queryClient, 7, 1),
    result: [],
    reloaded: bookmarks,
  },
  {
    name: 'deleteOpinionScheduleListFrom',
    key: opinionSchedule,
    change: () => deleteOpinionScheduleListFrom(queryClient, 1),
    result: [],
    reloaded: opinionSchedule,
  },
])('$name changes every copy of the record in its list, and nothing else', ({ key, change, result, reloaded }) => {
  change();
  expect(queryClient.getQueryCache().getAll()).toEqual([]);

  const otherList = ['opinions', 'list', { filters: 'Other' }];
  queryClient.setQueryData(otherList, list());
  queryClient.setQueryData(key, list());
  change();
  expect(queryClient.getQueryData(key)).toEqual({
    pages: [
      { data: [other, ...result], nextPage: 2 },
      { data: [...result, other], nextPage: null },
    ],
    pageParams: [1, 2],
  });
  expect(queryClient.getQueryData(otherList)).toEqual(list());
  expect(refetch.mock.calls).toEqual(reloaded ? [[{ queryKey: reloaded }]] : []);

  // A list without the record isn't reloaded.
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
