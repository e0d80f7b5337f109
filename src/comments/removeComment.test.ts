import { opinionKeys } from '@/core/cache/keys';
import { clearCache, queryClient } from '@/core/cache/queryClient';
import type { CommentRecord } from '@/core/records/opinions';
import { session } from '@/core/session/session';
import { announce } from '@/core/ui/announce';
import { removeComment } from './removeComment';

jest.mock('@/core/api/retry');
jest.mock('@/core/ui/announce');

const reply = { com_id: 4, com_sond: '7', com_parent: 3 } as CommentRecord;
const parent = { com_id: 3, com_sond: 7, com_parent: 0, subcomments: [reply], subcomments_count: 1 } as CommentRecord;
const withoutReplies = { ...parent, subcomments: [], subcomments_count: 0 };
const opinion = { sond_id: 7, comments_count: 2, soutiens_count: 5, last_comment: parent };
const [feed, comments] = [opinionKeys.list('Home'), opinionKeys.comments(7)];
const shown = () => [queryClient.getQueryData(feed), queryClient.getQueryData(comments)];
const pagesOf = (...data: unknown[]) => ({ pages: [{ data }], pageParams: [1] });

/**
 * Loading the opinion fails, so the test sees only what the deletion itself has changed. `deletion` undefined: the
 * answer is lost.
 */
function mockBackEnd(deletion: object | undefined, remaining: CommentRecord[]) {
  globalThis.fetch = (async (address: string, { method }: RequestInit) => {
    if (address.endsWith('opinions/7')) return { status: 500, text: async () => '{}' };
    const answer = method === 'DELETE' ? deletion : { datas: { data: remaining, current_page: 1, last_page: 1 } };
    if (!answer) throw new TypeError('Network request failed');
    return { status: 200, text: async () => JSON.stringify(answer) };
  }) as unknown as typeof fetch;
}

beforeEach(() => {
  jest.clearAllMocks();
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  queryClient.setQueryData(feed, [opinion]);
  queryClient.setQueryData(comments, pagesOf(parent));
});
afterEach(() => {
  session.dispatch({ type: 'SIGN_OUT' });
  clearCache();
});

test('a deletion updates the counter and the last comment, and nothing else', async () => {
  const changed = { comments_count: 0, last_comment: null };
  mockBackEnd({ success: true, opinion: { ...opinion, ...changed, soutiens_count: 4 } }, []);
  await removeComment(parent);
  expect(shown()).toEqual([[{ ...opinion, ...changed }], pagesOf()]);
});

test.each([
  ['an answer without the opinion', { success: true }],
  ['a lost answer', undefined],
  ['a refusal, since it was deleted already', { success: false }],
])('a deleted reply disappears from all lists: %s', async (_case, answer) => {
  mockBackEnd(answer, [withoutReplies]);
  await removeComment(reply);
  expect(jest.mocked(announce).mock.calls).toEqual([['Commentaire supprimé']]);
  expect(shown()).toEqual([[{ ...opinion, last_comment: withoutReplies }], pagesOf(withoutReplies)]);
});

test.each([
  ['refused', { success: false }],
  ['unanswered', undefined],
])('a deletion that is %s fails and changes no list', async (_case, answer) => {
  mockBackEnd(answer, [parent]);
  await expect(removeComment(reply)).rejects.toThrow();
  expect(announce).not.toHaveBeenCalled();
  expect(shown()).toEqual([[opinion], pagesOf(parent)]);
});
