import type { User } from '@/core/records/profile';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { replyOnce } from './replyOnce';

jest.mock('@/core/api/retry');

const story = { story_id: 3, user_id: 9 } as Story;

/** The messages on the server, newest first. */
let messages: object[];
/** What happens to the next replies, and how many searches for them fail. */
let faults: ('answer lost' | 'not arrived')[];
let failedSearches: number;

const addMessage = (chat_messages_text: string) =>
  messages.unshift({ chat_messages_id: messages.length + 1, sender_id: 1, chat_messages_text, story: { story_id: 3 } });

beforeEach(() => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { user_id: 1 } as User });
  messages = [];
  faults = [];
  failedSearches = 0;
  globalThis.fetch = (async (_: string, { method, body }: RequestInit) => {
    const fault = method === 'POST' ? faults.shift() : undefined;
    if (method === 'POST' && fault !== 'not arrived')
      addMessage((JSON.parse(body as string) as { chat_messages_text: string }).chat_messages_text);
    if (fault) failedSearches = 2;
    else if (method === 'GET' && failedSearches > 0) failedSearches--;
    else return { status: 200, text: async () => JSON.stringify({ success: true, messages: { data: messages } }) };
    throw new TypeError('Network request failed');
  }) as unknown as typeof fetch;
});

it('fails only if the reply has not arrived, although an identical one was sent before', async () => {
  await replyOnce(story, '😂');
  faults = ['answer lost', 'not arrived'];
  await replyOnce(story, '😂');
  expect(messages).toHaveLength(2);
  await expect(replyOnce(story, '😂')).rejects.toThrow();
  expect(messages).toHaveLength(2);
});
