import { focusManager } from '@tanstack/react-query';
import { needsSearch } from '@/core/api/delivery';
import type { ChatViewMessage } from '@/core/records/chat';
import type { Unsubscribe } from '@/platform/unsubscribe';
import { changeUnreadTotal, refreshUnreadCounts, updateMessageStatut } from './unreadCounts';
import { connection } from './liveChannel';
import { onLiveEvent } from './liveEvents';
import { catchUp, fetchMessages } from './loading';
import { type Thread, threadWith } from './Thread';
import { toViewMessage } from './toViewMessage';

const POLL_MS = 3000;
/** Of a thread that is closed, for its next opening. */
const KEPT_MESSAGES = 30;

const all =
  (ends: Unsubscribe[]): Unsubscribe =>
  () =>
    ends.forEach((end) => end());

function markAsRead(thread: Thread) {
  const isRead = ({ user, status }: ChatViewMessage) => user._id === thread.me && status === 'no';
  thread.set({ sent: thread.state.sent.map((one) => (isRead(one) ? { ...one, status: 'yes' } : one)) });
  // The partner may be quicker than a page on its way, or than the answer to a post.
  if (thread.loading || thread.state.pending.some(({ delivery }) => needsSearch(delivery.state)))
    void fetchMessages(thread);
}

/** Keeps every thread and the unread total in step with the live channel. */
export const followLiveEvents = (): Unsubscribe =>
  all([
    onLiveEvent('NewOneToOneMessage', ({ message }) => {
      const thread = threadWith(message.sender.user_id);
      if (!thread.add([toViewMessage(message)])) return void refreshUnreadCounts(); // a page was quicker, and counts nothing
      changeUnreadTotal(1);
      void updateMessageStatut(thread);
    }),
    onLiveEvent('ReadOneToOneConversation', (event) => markAsRead(threadWith(event.corresponding_user_id))),
    onLiveEvent('DeleteOneToOneMessage', (event) => {
      const thread = threadWith(event.corresponding_user_id);
      thread.remove(event.chat_messages_id);
      if (thread.watchers === 0) void refreshUnreadCounts(); // it may have counted as unread
    }),
    onLiveEvent('ClearOneToOneConversation', (event) => {
      const thread = threadWith(event.corresponding_user_id);
      thread.clear();
      void (thread.watchers > 0 ? fetchMessages(thread) : refreshUnreadCounts());
    }),
  ]);

/** For as long as a screen holds the thread, in view or not. */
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

/** Loads the thread, keeps it up to date and reads what comes, until it is out of view. */
function watch(thread: Thread): Unsubscribe {
  thread.watchers++;
  void fetchMessages(thread);
  const poll = setInterval(() => !thread.signal.aborted && void catchUp(thread), POLL_MS);

  return all([
    connection.subscribe((state, before) => {
      if (!thread.signal.aborted && [state, before].includes('connected')) void fetchMessages(thread);
    }),
    () => {
      clearInterval(poll);
      thread.watchers--;
    },
  ]);
}

/** For as long as a screen of the thread is in front. With the app in the background nothing counts as read. */
export function watchThread(thread: Thread): Unsubscribe {
  let stop: Unsubscribe | undefined;
  const follow = () => {
    if (focusManager.isFocused()) return void (stop ??= watch(thread));
    stop?.();
    stop = undefined;
  };
  follow();
  return all([focusManager.subscribe(follow), () => stop?.()]);
}
