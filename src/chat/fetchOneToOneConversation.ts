import { call } from '@/core/api/call';
import { isUser } from '@/core/api/checks';
import { pageResult } from '@/core/api/pages';
import type { ConversationsAnswer } from '@/core/records/chat';
import { appStore } from '@/core/store/appStore';
import { persisted } from '@/core/store/persisted';

type Options = {
  /** Puts the page in place of the conversations kept on the phone, too. */
  refresh?: boolean;
  signal?: AbortSignal;
};

/** Counts the unread messages of the latest conversations: the badge of the chat tab. */
export async function fetchOneToOneConversation({ refresh = false, signal }: Options) {
  const { list } = await call<ConversationsAnswer>('api/my-messages?paginate&page=1', { signal });
  const { data, nextPage } = pageResult(list, isUser);
  if (refresh) {
    const payload = { data, page: 2, hasMore: nextPage !== null };
    persisted.dispatch({ type: 'REFRESH_CONVERSATIONS', payload });
  }
  const unread = data.reduce((sum, { sent_messages }) => sum + (sent_messages?.length ?? 0), 0);
  appStore.getState().dispatchOneToOne({ type: 'NUMBER_OF_ONE_TO_ONE_MESSAGES', payload: unread });
}
