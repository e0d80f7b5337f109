import { dedupeInFlight } from '@/async/dedupeInFlight';
import { checkForNewMessages, moveConversationToTop } from '@/chat/conversations';
import { fetchConversations, refreshUnreadCounts } from '@/chat/messages/unreadCounts';
import { onLiveEvent } from '@/chat/messages/liveEvents';
import type { MessageSender } from '@/core/records/chat';
import { onPushReceived } from '@/platform/push';
import { runEvery } from './timers';

/** An event and the push of the same message come within these. */
const [EVENT_MS, PUSH_MS] = [3000, 10_000];

/** While the app rests that long the channel may have died without a word, and still counts as live. */
const AWAY_MS = 60_000;

/** Keeps the conversations and their unread messages, asking by the clock only while the live channel does not tell. */
export function followConversations(isLive: () => boolean, signal: AbortSignal) {
  const look = dedupeInFlight((_: 'messages', isTold: boolean) => checkForNewMessages(isTold, signal).catch(() => {})); // the next tick looks again

  void look('messages', false);
  let lookedAt = Date.now();
  const tick = () => {
    const wasAway = Date.now() - lookedAt > AWAY_MS;
    lookedAt = Date.now();
    return wasAway ? refreshUnreadCounts() : look('messages', isLive());
  };
  runEvery(10_000, tick, signal);
  /** Of each message that the live channel has told of lately. A push without its event tells that this brings none. */
  const heard = new Set<MessageSender>();
  const take = (user_id: number) => [...heard].some((sender) => sender.user_id === user_id && heard.delete(sender));
  const stopListening = onPushReceived(({ url }) => {
    const partner = Number(/one-to-one\/(\d+)/.exec(url ?? '')?.[1]);
    const check = () => !signal.aborted && !take(partner) && look('messages', false);
    if (partner) setTimeout(check, isLive() ? EVENT_MS : 0);
  });
  const stopHearing = onLiveEvent('NewOneToOneMessage', ({ message }) => {
    heard.add(message.sender);
    setTimeout(() => heard.delete(message.sender), PUSH_MS);
    moveConversationToTop(message.sender, 1);
    void fetchConversations();
  });
  signal.addEventListener('abort', stopListening);
  signal.addEventListener('abort', stopHearing);
}
