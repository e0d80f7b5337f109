import type { User } from '@/core/records/profile';
import type { Story } from '@/core/records/stories';
import { session } from '@/core/session/session';
import { replyOnce } from './replyOnce';

const story = { story_id: 3, user_id: 9 } as Story;

/** As the back end has it. */
let messages: object[];
let fault: 'answer lost' | 'offline' | undefined;

const arrive = (chat_messages_text: string, ageMs = 0) =>
  messages.unshift({
    sender_id: 1,
    chat_messages_text,
    chat_messages_datetime: new Date(Date.now() - ageMs).toISOString(),
    story: { story_id: 3 },
  });

beforeEach(() => {
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { user_id: 1 } as User });
  messages = [];
  globalThis.fetch = (async (_: string, { method, body }: RequestInit) => {
    const isSent = method === 'POST' && fault !== 'offline';
    if (isSent) arrive((JSON.parse(body as string) as { chat_messages_text: string }).chat_messages_text);
    if (fault) throw new TypeError('Network request failed');
    return { status: 200, text: async () => JSON.stringify({ success: true, messages: { data: messages } }) };
  }) as unknown as typeof fetch;
});

it.each(['answer lost', 'offline'] as const)('sends again only what is missing: %s', async (first) => {
  arrive('😂', 3_600_000); // the same, an hour ago
  fault = first;
  await expect(replyOnce(story, '😂')).rejects.toThrow();
  fault = 'offline';
  await expect(replyOnce(story, '😂')).rejects.toThrow(); // nobody can tell yet
  fault = undefined;
  await replyOnce(story, '😂');
  expect(messages).toHaveLength(2);

  await replyOnce(story, '😂'); // meant as another one
  expect(messages).toHaveLength(3);
});
