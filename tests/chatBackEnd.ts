import * as network from '@react-native-community/netinfo';
import * as api from '@/chat/api';
import { reloadConversations } from '@/chat/conversations';
import { ApiFailure } from '@/core/api/ApiFailure';
import { pause } from '@/core/api/retry';
import type { ChatMessage } from '@/core/records/chat';
import type { User } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { clearStorage } from '@/core/storage/storage';

export const [ME, BEN] = [1, 2];
export const PAGE_SIZE = 5;

/**
 * `drop`: the request never arrives. `unsent`: it never leaves the phone, and the phone reports this, as Android does.
 * `lose`: it is handled, but its answer is lost. `refuse`: the answer is a refusal. `fault`: status 500.
 */
export type CallOutcome = { failure?: 'drop' | 'unsent' | 'lose' | 'refuse' | 'fault'; ms?: number };
type Call = 'post' | 'page' | 'unread' | 'read' | 'delete' | 'deleteInbox';

export function signInAs(user_id: number) {
  session.dispatch({ type: 'SIGN_OUT' });
  session.dispatch({ type: 'RESTORE_TOKEN', payload: 'token' });
  session.dispatch({ type: 'UPDATE_PROFILE', payload: { user_id } as User });
}

/**
 * A fake server with one conversation, which can delay or fail each call. For tests that mock `chat/api` and
 * `chat/conversations`.
 */
export function chatBackEnd() {
  let lastId = 0;
  let isOnline = true;
  /** The ids of the messages that the phone has received. */
  const delivered = new Set<number>();
  const listeners = new Set<(state: network.NetInfoState) => void>();
  const state = () => ({ isConnected: isOnline }) as network.NetInfoState;
  const nextOutcomes: Record<Call, CallOutcome[]> = {
    post: [],
    page: [],
    unread: [],
    read: [],
    delete: [],
    deleteInbox: [],
  };
  const backEnd = {
    /** Newest first. */
    messages: [] as ChatMessage[],
    isBlocked: false,
    /** How far the server's clock is ahead of the phone's. */
    aheadMs: 0,
    /** What happens to the next calls of each kind, one entry for each call. Later calls follow `defaultOutcome`. */
    nextOutcomes,
    defaultOutcome: (_call: Call): CallOutcome => ({}),
    /** Changes the network state that the phone reports. */
    setOnline(isNow: boolean) {
      isOnline = isNow;
      listeners.forEach((notify) => notify(state()));
    },
    texts: () => backEnd.messages.map((message) => message.chat_messages_text).reverse(),
    store(sender_id: number, chat_messages_text: string, more: Partial<ChatMessage> = {}) {
      const message = {
        chat_messages_id: ++lastId,
        sender_id,
        chat_messages_text,
        chat_messages_datetime: new Date(Date.now() + backEnd.aheadMs).toISOString(),
        chat_messages_status: 'no',
        message_parent_id: null,
        attachments: [],
        ...more,
      } as ChatMessage;
      backEnd.messages.unshift(message);
      return message;
    },
    remove(id: number) {
      backEnd.messages = backEnd.messages.filter((message) => message.chat_messages_id !== id);
    },
  };

  /** Handles the call after half of `ms`, and answers after the other half. */
  async function serve<Answer>(call: Call, handle: () => Answer, signal = session.signal()) {
    if (!isOnline) throw new ApiFailure('offline', 'No network');
    const { failure, ms = 100 } = backEnd.nextOutcomes[call].shift() ?? backEnd.defaultOutcome(call);
    await pause(ms / 2, signal);
    const answer = !failure || failure === 'lose' ? handle() : undefined;
    await pause(ms / 2, signal);
    if (failure === 'fault') throw new ApiFailure('status', failure, { status: 500 });
    const isUnsent = failure === 'unsent';
    if (failure) throw new ApiFailure(failure === 'refuse' ? 'refused' : 'offline', failure, { isUnsent });
    return answer!;
  }

  jest.resetAllMocks();
  jest.mocked(network.fetch).mockImplementation(async () => state());
  jest.mocked(network.addEventListener).mockImplementation((listener) => {
    listeners.add(listener);
    listener(state());
    return () => void listeners.delete(listener);
  });
  const mocked = jest.mocked(api);
  mocked.postMessage.mockImplementation((fields, { signal }) => {
    const form = Object.fromEntries(fields);
    const store = () =>
      backEnd.store(ME, String(form.chat_messages_text), {
        message_parent_id: form.message_parent_id as number | null,
        attachments: (form.attachments ? [{ attach_type: form.attachment_type_1 }] : []) as never,
      });
    return serve('post', store, signal);
  });
  const isUnread = (message: ChatMessage) => message.sender_id === BEN && message.chat_messages_status === 'no';
  const deliver = (messages: ChatMessage[]) => {
    messages.forEach((message) => delivered.add(message.chat_messages_id));
    return messages;
  };
  mocked.loadThreadPage.mockImplementation((_partner, page) =>
    serve('page', () => ({
      data: deliver(backEnd.messages.slice((page - 1) * PAGE_SIZE, page * PAGE_SIZE)),
      nextPage: backEnd.messages.length > page * PAGE_SIZE ? page + 1 : null,
      user: { user_id: BEN } as never,
      isBlocked: backEnd.isBlocked,
      isMuted: false,
    })),
  );
  mocked.loadUnreadMessages.mockImplementation(() =>
    serve('unread', () => ({
      data: deliver(
        backEnd.messages.filter((message) => isUnread(message) && !delivered.has(message.chat_messages_id)),
      ),
      isBlocked: backEnd.isBlocked,
    })),
  );
  mocked.deleteSentMessage.mockImplementation((id) => serve('delete', () => backEnd.remove(id)));
  mocked.deleteInbox.mockImplementation(() => serve('deleteInbox', () => void (backEnd.messages = [])));
  mocked.markRead.mockImplementation(() =>
    serve('read', () => {
      const count = backEnd.messages.filter(isUnread).length;
      backEnd.messages = backEnd.messages.map((message) =>
        isUnread(message) ? { ...message, chat_messages_status: 'yes' } : message,
      );
      return count;
    }),
  );
  jest.mocked(reloadConversations).mockResolvedValue();

  clearStorage();
  signInAs(ME);
  return backEnd;
}
