import { latestWins } from '@/async/latestWins';
import { isUser } from '@/core/api/checks';
import { loadPage } from '@/core/api/pages';
import type { Conversation, MessageSender } from '@/core/records/chat';
import { appStore } from '@/core/store/appStore';
import { persisted } from '@/core/store/persisted';

type Options = {
  /** Puts the page in place of the conversations kept on the phone, also when the count has not changed. */
  refresh?: boolean;
  signal?: AbortSignal;
};

const kept = () => persisted.state().ReducerOneToOne;

const loadConversations = (page: number, signal?: AbortSignal) =>
  loadPage<Conversation>('api/my-messages?paginate', 'list', page, { signal, isWhole: isUser });

const askForCount = latestWins();
const askForList = latestWins();

/**
 * Counts the unread messages of the latest conversations: the badge of the chat tab. What a later answer has told
 * already stays.
 */
export async function fetchOneToOneConversation({ refresh = false, signal }: Options) {
  const [isLatestCount, isLatestList] = [askForCount(), askForList()];
  const { data, nextPage } = await loadConversations(1, signal);
  const unread = data.reduce((sum, { sent_messages }) => sum + (sent_messages?.length ?? 0), 0);
  const { one_to_one_messages, dispatchOneToOne } = appStore.getState();
  const isNews = isLatestCount() && unread !== one_to_one_messages;

  if ((refresh || isNews) && isLatestList()) {
    persisted.dispatch({ type: 'REFRESH_CONVERSATIONS', payload: { data, page: 2, hasMore: nextPage !== null } });
  }
  if (isNews) dispatchOneToOne({ type: 'NUMBER_OF_ONE_TO_ONE_MESSAGES', payload: unread });
}

/** Adds the next page. Where the list has started over or gone on meanwhile, that is another one by then. */
export async function loadMoreConversations() {
  while (kept().hasMore) {
    const { page } = kept();
    const { data, nextPage } = await loadConversations(page);
    if (page !== kept().page) continue;
    const payload = { data, page: page + 1, hasMore: nextPage !== null };
    return persisted.dispatch({ type: 'ADD_CONVERSATION', payload });
  }
}

/** Shows a live message on its sender's row at once. Order and counts are then the back end's to say. */
export function countInConversations(sender: MessageSender) {
  const row = kept().conversations.find(({ user_id }) => user_id === sender.user_id);
  persisted.dispatch(
    row
      ? { type: 'UPDATE_CONVERSATION', payload: { ...row, sent_messages_count: (row.sent_messages_count ?? 0) + 1 } }
      : {
          type: 'NEW_CONVERSATION',
          payload: { ...sender, connection_status: [], sent_messages_count: 1, sent_messages: [] },
        },
  );
}
