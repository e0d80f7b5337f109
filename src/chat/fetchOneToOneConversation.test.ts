import { call } from '@/core/api/call';
import { appStore } from '@/core/store/appStore';
import { persisted } from '@/core/store/persisted';
import { fetchOneToOneConversation, loadMoreConversations } from './fetchOneToOneConversation';

jest.mock('@/core/api/call');

const answers: ((answer: unknown) => void)[] = [];
jest.mocked(call).mockImplementation(() => new Promise((resolve) => answers.push(resolve)));

/** Answers the nth request with these partners, each with one unread message. */
async function answer(request: number, partners: number[], next_page_url: string | null = null) {
  const data = partners.map((user_id) => ({ user_id, sent_messages: [{}] }));
  answers[request]!({ list: { data, next_page_url } });
  await new Promise((resolve) => setTimeout(resolve));
}

const shown = () => ({
  partners: persisted.state().ReducerOneToOne.conversations.map(({ user_id }) => user_id),
  unread: appStore.getState().one_to_one_messages,
});

beforeEach(async () => {
  answers.length = 0;
  void fetchOneToOneConversation({ refresh: true });
  await answer(0, [2, 3], '?page=2');
});

test('an overtaken first page changes neither list nor badge, and an empty one empties both', async () => {
  void fetchOneToOneConversation({ refresh: true });
  void fetchOneToOneConversation({ refresh: true });
  await answer(2, []);
  await answer(1, [2, 3, 4]);
  expect(shown()).toEqual({ partners: [], unread: 0 });
});

test('a poll leaves further pages in place until it has news', async () => {
  void loadMoreConversations();
  await answer(1, [4]);
  void fetchOneToOneConversation({});
  await answer(2, [2, 3], '?page=2');
  expect(shown().partners).toEqual([2, 3, 4]);
  void fetchOneToOneConversation({});
  await answer(3, [5, 2, 3]);
  expect(shown()).toEqual({ partners: [5, 2, 3], unread: 3 });
});

test('a third page that comes after a refresh leaves no gap', async () => {
  void loadMoreConversations();
  await answer(1, [4], '?page=3');
  void loadMoreConversations();
  void fetchOneToOneConversation({ refresh: true });
  await answer(3, [2, 3], '?page=2');
  await answer(2, [5]);
  await answer(4, [4], '?page=3');
  expect(shown().partners).toEqual([2, 3, 4]);
});
