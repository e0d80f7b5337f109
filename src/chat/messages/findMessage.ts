import { loadPages } from '@/core/api/pages';
import { newestOf } from '@/core/cache/newestCachedId';
import type { ChatMessage } from '@/core/records/chat';
import { loadThreadPage } from '../api';
import { isLive } from './liveChannel';
import { threadWith } from './Thread';

/** The polls that stand in for the live channel leave out what a page has told: the list has to load its own anew. */
function look(partner: number, page: number) {
  if (!isLive()) threadWith(partner).invalidate();
  return loadThreadPage(partner, page);
}

/** The newest message that the back end has of a conversation; 0 = none. */
export async function loadNewestMessageId(partner: number): Promise<number> {
  const { data } = await look(partner, 1);
  return newestOf(data, 'chat_messages_id');
}

/** Looks for a message through all that came after another, and gives the oldest. */
export async function findMessageAfter(after: number, partner: number, isIt: (message: ChatMessage) => boolean) {
  const isNewer = ({ chat_messages_id }: ChatMessage) => chat_messages_id > after;
  const messages = await loadPages(
    (page) => look(partner, page),
    (latest) => !latest.every(isNewer),
  );
  return messages.filter(isNewer).findLast(isIt);
}
