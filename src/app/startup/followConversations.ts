import { dedupeInFlight } from '@/async/dedupeInFlight';
import { logBug } from '@/async/logBug';
import { checkForNewMessages, moveConversationToTop } from '@/chat/conversations';
import { onLiveEvent } from '@/chat/messages/liveEvents';
import { fetchConversations, refreshUnreadCounts } from '@/chat/messages/unreadCounts';
import type { MessageSender } from '@/core/records/chat';
import { storage } from '@/core/storage/storage';
import { onStoredChange } from '@/core/storage/stored';
import { onPushReceived } from '@/platform/push';
import { runEvery } from './timers';

/** How long after its push the live event of a message may arrive. */
const EVENT_MS = 3000;

/** How long after its live event the push of a message may arrive. */
const PUSH_MS = 10_000;

/** After a pause of this length, the live channel may be dead although it still counts as connected. */
const AWAY_MS = 60_000;

/** Keeps the conversations and their unread counts up to date. Polls only while the live channel is down. */
export function followConversations(isLive: () => boolean, signal: AbortSignal) {
  const checkOnce = dedupeInFlight(
    // A failure is ignored, since the next poll is a retry.
    (_key: 'messages', isChannelLive: boolean) => checkForNewMessages(isChannelLive, signal).catch(logBug),
  );
  const check = ({ isChannelLive }: { isChannelLive: boolean }) => checkOnce('messages', isChannelLive);

  // The list is loaded again when the live channel connects, since earlier events are lost. But on a slow phone that
  // takes seconds, and the user wants to see at once whether somebody has written.
  void check({ isChannelLive: false });
  let checkedAt = Date.now();
  const poll = () => {
    const wasAway = Date.now() - checkedAt > AWAY_MS;
    checkedAt = Date.now();
    return wasAway ? refreshUnreadCounts() : check({ isChannelLive: isLive() });
  };
  runEvery(10_000, poll, signal);

  /** The senders of recent live events, one entry for each message. */
  const recentSenders = new Set<MessageSender>();
  /** Removes one event of this user. False if there is none. */
  function removeEventFrom(user_id: number) {
    const sender = [...recentSenders].find((recent) => recent.user_id === user_id);
    return !!sender && recentSenders.delete(sender);
  }
  const stopPushes = onPushReceived(({ url }) => {
    const partner = Number(/one-to-one\/(\d+)/.exec(url ?? '')?.[1]);
    // A push without a live event means that the live channel is dead.
    const checkUnlessLive = () => {
      if (!signal.aborted && !removeEventFrom(partner)) void check({ isChannelLive: false });
    };
    if (partner) setTimeout(checkUnlessLive, isLive() ? EVENT_MS : 0);
  });
  const stopLiveEvents = onLiveEvent('NewOneToOneMessage', ({ message }) => {
    recentSenders.add(message.sender);
    setTimeout(() => recentSenders.delete(message.sender), PUSH_MS);
    moveConversationToTop(message.sender, 1);
    void fetchConversations();
  });
  // The unread messages of blocked people don't count. After an unblocking they count again.
  const stopBlocks = onStoredChange(storage.blockedPeople.key, () => void refreshUnreadCounts());
  signal.addEventListener('abort', stopBlocks);
  signal.addEventListener('abort', stopPushes);
  signal.addEventListener('abort', stopLiveEvents);
}
