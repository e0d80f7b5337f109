import { call } from '@/core/api/call';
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
  if (refresh) {
    const payload = { data: list.data, page: 2, hasMore: list.next_page_url !== null };
    persisted.dispatch({ type: 'REFRESH_CONVERSATIONS', payload });
  }
  const unread = list.data.reduce((sum, { sent_messages }) => sum + (sent_messages?.length ?? 0), 0);
  appStore.getState().dispatchOneToOne({ type: 'NUMBER_OF_ONE_TO_ONE_MESSAGES', payload: unread });
}
