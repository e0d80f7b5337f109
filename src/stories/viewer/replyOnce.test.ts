import type { User } from '@/core/records/profile';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { replyOnce } from './replyOnce';

jest.mock('@/core/api/retry');

const story = { story_id: 3, user_id: 9 } as Story;

/** The messages on the server, newest first. */
let messages: object[];
/** What happens to the next reply. After a fault, the first two searches for the reply fail too. */
let nextFault: 'answer lost' | 'not arrived' | undefined;
let searchesToFail: number;

const addMessage = (chat_messages_text: string) =>
  messages.unshift({ chat_messages_id: messages.length + 1, sender_id: 1, chat_messages_text, story: { story_id: 3 } });

beforeEach(() => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { user_id: 1 } as User });
  messages = [];
  nextFault = undefined;
  searchesToFail = 0;
  globalThis.fetch = (async (_: string, { method, body }: RequestInit) => {
    const networkFailure = new TypeError('Network request failed');
    if (method === 'POST') {
      const fault = nextFault;
      nextFault = undefined;
      if (fault !== 'not arrived')
        addMessage((JSON.parse(body as string) as { chat_messages_text: string }).chat_messages_text);
      if (fault) {
        searchesToFail = 2;
        throw networkFailure;
      }
    } else if (searchesToFail > 0) {
      searchesToFail--;
      throw networkFailure;
    }
    return { status: 200, text: async () => JSON.stringify({ success: true, messages: { data: messages } }) };
  }) as unknown as typeof fetch;
});

it('fails only if the reply has not arrived, although an identical one was sent before', async () => {
  await replyOnce(story, '😂');
  nextFault = 'answer lost';
  await replyOnce(story, '😂');
  expect(messages).toHaveLength(2);
  nextFault = 'not arrived';
  await expect(replyOnce(story, '😂')).rejects.toThrow();
  expect(messages).toHaveLength(2);
});
