import { loadPages } from '@/core/api/pages';
import { newestOf } from '@/core/cache/newest';
import type { ChatMessage } from '@/core/records/chat';
import { loadThreadPage } from '../api';

/** The newest message that the back end has of a conversation; 0 = none. */
export async function newestId(partner: number): Promise<number> {
  const { data } = await loadThreadPage(partner, 1);
  return newestOf(data, 'chat_messages_id');
}

/** Looks for a message through all that came after another, and gives the oldest. */
export async function findAfter(after: number, partner: number, isIt: (message: ChatMessage) => boolean) {
  const isNewer = ({ chat_messages_id }: ChatMessage) => chat_messages_id > after;
  const messages = await loadPages(
    (page) => loadThreadPage(partner, page),
    (latest) => !latest.every(isNewer),
  );
  return messages.filter(isNewer).findLast(isIt);
}
