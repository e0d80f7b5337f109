import { focusManager } from '@tanstack/react-query';
import { needsSearch } from '@/core/api/delivery';
import type { ChatViewMessage } from '@/core/records/chat';
import type { Unsubscribe } from '@/platform/unsubscribe';
import { connection } from './liveChannel';
import { onLiveEvent } from './liveEvents';
import { fetchMessages, refreshThread } from './loading';
import { type Thread, threadWith } from './Thread';
import { toViewMessage } from './toViewMessage';
import { changeUnreadTotal, refreshUnreadCounts, updateMessageStatut } from './unreadCounts';

const POLL_MS = 3000;
/** How many messages stay in memory when a conversation is closed. */
const KEPT_MESSAGES = 30;

const combine =
  (unsubscribes: Unsubscribe[]): Unsubscribe =>
  () =>
    unsubscribes.forEach((unsubscribe) => unsubscribe());

function markAsRead(thread: Thread) {
  const isRead = ({ user, status }: ChatViewMessage) => user._id === thread.me && status === 'no';
  thread.set({ sent: thread.state.sent.map((message) => (isRead(message) ? { ...message, status: 'yes' } : message)) });
  // The partner may have read a message whose page or answer is still loading, or whose outcome is unknown: reload.
  const mayBeOnServer = thread.state.pending.some(
    ({ delivery: { state } }) => needsSearch(state) || state === 'uncertain',
  );
  if (thread.loading || mayBeOnServer) void fetchMessages(thread);
}

/** Updates all conversations and the unread total by the events of the live channel. */
export const followLiveEvents = (): Unsubscribe =>
  combine([
    onLiveEvent('NewOneToOneMessage', ({ message }) => {
      const thread = threadWith(message.sender.user_id);
      if (!thread.add([toViewMessage(message)])) return void refreshUnreadCounts(); // it was loaded before
      changeUnreadTotal(1);
      void updateMessageStatut(thread);
    }),
    onLiveEvent('ReadOneToOneConversation', (event) => markAsRead(threadWith(event.corresponding_user_id))),
    onLiveEvent('DeleteOneToOneMessage', (event) => {
      const thread = threadWith(event.corresponding_user_id);
      thread.remove(event.chat_messages_id);
      if (thread.visibleScreens === 0) void refreshUnreadCounts(); // the deleted message may have been unread
    }),
    onLiveEvent('ClearOneToOneConversation', (event) => {
      const thread = threadWith(event.corresponding_user_id);
      thread.clear();
      void (thread.visibleScreens > 0 ? fetchMessages(thread) : refreshUnreadCounts());
    }),
  ]);

/** Call this while a screen of the conversation is mounted, visible or not. */
export function retainThread(thread: Thread): Unsubscribe {
  thread.screens++;
  return () => {
    if (--thread.screens > 0) return;
    const { sent, pending, isOffline } = thread.state;
    thread.resetPaging({
      sent: sent.slice(0, KEPT_MESSAGES),
      firstPage: 'unknown',
      isOffline: isOffline && pending.length > 0,
      hasEnded: false,
    });
  };
}

/** Loads the conversation, keeps it current and marks new messages as read, until its screen is left. */
function watch(thread: Thread): Unsubscribe {
  thread.visibleScreens++;
  void fetchMessages(thread);
  const poll = setInterval(() => !thread.signal.aborted && void refreshThread(thread), POLL_MS);

  return combine([
    connection.subscribe((state, before) => {
      if (!thread.signal.aborted && [state, before].includes('connected')) void fetchMessages(thread);
    }),
    () => {
      clearInterval(poll);
      thread.visibleScreens--;
    },
  ]);
}

/** Call this while a screen of the conversation is visible. In the background nothing is marked as read. */
export function watchThread(thread: Thread): Unsubscribe {
  let stop: Unsubscribe | undefined;
  const follow = () => {
    if (focusManager.isFocused()) return void (stop ??= watch(thread));
    stop?.();
    stop = undefined;
  };
  follow();
  return combine([focusManager.subscribe(follow), () => stop?.()]);
}
