import { call } from '@/core/api/call';
import { pageResult } from '@/core/api/pages';
import { segment } from '@/core/api/segment';
import type { ThreadAnswer } from '@/core/records/chat';

/** A message of words alone. */
export async function sendMessage(receiver_id: number, chat_messages_text: string) {
  await call('api/sendMessage', { method: 'POST', body: { receiver_id, chat_messages_text } });
}

/** The latest messages between the user and a partner, newest first. It marks none as read. */
export async function loadLatestMessages(partner: number) {
  const { messages } = await call<ThreadAnswer>(`api/one/${segment(partner)}?paginate&page=1`);
  return pageResult(messages).data;
}
