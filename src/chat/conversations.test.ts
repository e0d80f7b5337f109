import { InfiniteQueryObserver } from '@tanstack/react-query';
import { call } from '@/core/api/call';
import { clearCache, queryClient } from '@/core/cache/queryClient';
import type { MessageSender } from '@/core/records/chat';
import { appStore } from '@/core/store/appStore';
import {
  conversationsQuery,
  countInConversations,
  forgetConversation,
  lookForMessages,
  reloadConversations,
} from './conversations';

jest.mock('@/core/api/call');

const answers: ((answer: unknown) => void)[] = [];
jest.mocked(call).mockImplementation(
  (_path, { signal } = {}) =>
    new Promise((resolve, reject) => {
      answers.push(resolve);
      signal?.addEventListener('abort', reject);
    }),
);

const settle = () => new Promise((resolve) => setTimeout(resolve));

/** Answers the nth request with these partners, each with one unread message. */
async function answer(request: number, partners: number[], next_page_url: string | null = null) {
  const data = partners.map((user_id) => ({ user_id, sent_messages: [{}] }));
  answers[request]!({ list: { data, next_page_url } });
  await settle();
}

const shown = () => ({
  partners: queryClient
    .getQueryData(conversationsQuery.queryKey)!
    .pages.flatMap(({ data }) => data.map(({ user_id }) => user_id)),
  unread: appStore.getState().one_to_one_messages,
});

const reload = () => {
  void reloadConversations().catch(() => {});
  return settle();
};
const look = () => void lookForMessages(false, new AbortController().signal);

let list: InfiniteQueryObserver<never>;
const loadMore = () => void list.fetchNextPage();

beforeEach(async () => {
  answers.length = 0;
  clearCache();
  await reload();
  await answer(0, [2, 3], '?page=2');
  list = new InfiniteQueryObserver(queryClient, { ...conversationsQuery, staleTime: Infinity } as never);
  list.subscribe(() => {});
});
afterEach(() => list.destroy());

test('an overtaken first page changes neither list nor badge, and an empty one empties both', async () => {
  await reload();
  await reload();
  await answer(2, []);
  await answer(1, [2, 3, 4]);
  expect(shown()).toEqual({ partners: [], unread: 0 });
});

test('a poll leaves further pages in place until it has news', async () => {
  loadMore();
  await answer(1, [4]);
  look();
  await answer(2, [2, 3], '?page=2');
  expect(shown().partners).toEqual([2, 3, 4]);
  look();
  await answer(3, [5, 2, 3]);
  await answer(4, [5, 2, 3]);
  expect(shown()).toEqual({ partners: [5, 2, 3], unread: 3 });
});

test('a third page that comes after a refresh leaves no gap', async () => {
  loadMore();
  await answer(1, [4], '?page=3');
  loadMore();
  await reload();
  await answer(3, [2, 3], '?page=2');
  await answer(2, [5]);
  expect(shown().partners).toEqual([2, 3, 4]); // whoever reads on page 2 stays there
  await answer(4, [4], '?page=3');
  expect(shown().partners).toEqual([2, 3, 4]);
});

test('a live message counts on its row or makes one, and a deleted conversation does not come back with an older answer', async () => {
  countInConversations({ user_id: 3 } as MessageSender);
  countInConversations({ user_id: 7 } as MessageSender);
  expect(queryClient.getQueryData(conversationsQuery.queryKey)!.pages[0]!.data).toMatchObject([
    { user_id: 7, sent_messages_count: 1 },
    { user_id: 2 },
    { user_id: 3, sent_messages_count: 1 },
  ]);
  await reload();
  forgetConversation(2);
  await answer(1, [7, 2, 3]);
  expect(shown().partners).toEqual([7, 3]);
});
