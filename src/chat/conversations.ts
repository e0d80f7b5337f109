import { type InfiniteData, infiniteQueryOptions } from '@tanstack/react-query';
import { isFinal, isOffline } from '@/core/api/ApiFailure';
import { isUser } from '@/core/api/checks';
import { fromPageOne, loadPage } from '@/core/api/pages';
import { kept, OF_LAST_RUN } from '@/core/cache/kept';
import { chatKeys } from '@/core/cache/keys';
import { queryClient } from '@/core/cache/queryClient';
import { rewriteRecords } from '@/core/cache/rewriteRecords';
import type { Conversation, MessageSender } from '@/core/records/chat';
import type { PageResult } from '@/core/records/page';
import { uniquePeople } from '@/core/records/uniqueBy';
import { appStore } from '@/core/store/appStore';
import { persisted } from '@/core/store/persisted';

type Pages = InfiniteData<PageResult<Conversation>, number>;

const place = persisted.part('ReducerOneToOne');

/** The phone keeps the rows of all pages as one, and which page follows. */
const keptConversations = kept(chatKeys.conversations, {
  get(): Pages | undefined {
    const { conversations: data, page, hasMore } = place.get();
    if (data.length === 0) return undefined;
    return { pages: [{ data, nextPage: hasMore ? page : null, prevPage: null }], pageParams: [1] };
  },
  set({ pages }) {
    const next = pages.at(-1)?.nextPage;
    const conversations = uniquePeople(pages.flatMap(({ data }) => data));
    place.set({ conversations, page: next ?? pages.length + 1, hasMore: !!next });
  },
});

const load = (page: number, signal: AbortSignal) =>
  loadPage<Conversation>('api/my-messages?paginate', 'list', page, { signal, isWhole: isUser });

const unreadIn = ({ data }: PageResult<Conversation>) =>
  data.reduce((sum, { sent_messages }) => sum + (sent_messages?.length ?? 0), 0);

/** The latest first. Page 1 also tells the badge of the chat tab. A reload brings all pages: whoever reads on stays there. */
export const conversationsQuery = infiniteQueryOptions({
  ...keptConversations,
  async queryFn({ pageParam, signal }) {
    const page = await load(pageParam, signal);
    if (pageParam === 1) appStore.setState({ one_to_one_messages: unreadIn(page) });
    return page;
  },
  ...fromPageOne,
  // It waits for the network for as long as it takes.
  retry: (failures, failure) => isOffline(failure) || (failures < 3 && !isFinal(failure)),
  retryDelay: (failures, failure) => (isOffline(failure) ? 1500 : 1000 * 2 ** failures),
});

const { queryKey } = conversationsQuery;

/** Loads them as they are now: an answer that is on its way may be older. */
export async function reloadConversations() {
  await queryClient.cancelQueries({ queryKey });
  await queryClient.fetchInfiniteQuery(conversationsQuery);
}

/** The live channel tells of messages by itself. Without it they are counted, and further pages stay until there is news. */
export async function lookForMessages(isLive: boolean, signal: AbortSignal) {
  const isLoaded = (queryClient.getQueryState(queryKey)?.dataUpdatedAt ?? OF_LAST_RUN) > OF_LAST_RUN;
  if (isLoaded && (isLive || unreadIn(await load(1, signal)) === appStore.getState().one_to_one_messages)) return;
  await reloadConversations();
}

/** Nor does it come back with an answer that was on its way. */
export function forgetConversation(user_id: number) {
  const query = queryClient.getQueryCache().find({ queryKey });
  if (query)
    rewriteRecords(
      query,
      (record) => record.user_id === user_id,
      () => null,
    );
}

/** Shows a live message on its sender's row at once. Order and counts are then the back end's to say. */
export function countInConversations(sender: MessageSender) {
  const added: Conversation = { ...sender, connection_status: [], sent_messages_count: 1, sent_messages: [] };
  const counted = (row: Conversation) =>
    row.user_id === sender.user_id ? { ...row, sent_messages_count: Number(row.sent_messages_count ?? 0) + 1 } : row;
  queryClient.setQueryData(
    queryKey,
    (list) => {
      if (!list) return undefined;
      const isListed = list.pages.some(({ data }) => data.some(({ user_id }) => user_id === sender.user_id));
      const [first, ...others] = list.pages.map((page) => ({ ...page, data: page.data.map(counted) }));
      return { ...list, pages: [isListed ? first! : { ...first!, data: [added, ...first!.data] }, ...others] };
    },
    { updatedAt: queryClient.getQueryState(queryKey)?.dataUpdatedAt },
  );
}
