import { sharedWork } from '@/async/sharedWork';
import { countInConversations, lookForMessages } from '@/chat/conversations';
import { fetchConversations } from '@/chat/messages/conversations';
import { onLiveEvent } from '@/chat/messages/liveEvents';
import { onPushReceived } from '@/platform/push';
import { every } from './every';

/** An event and the push of the same message come within these. */
const [EVENT_MS, PUSH_MS] = [3000, 10_000];

/** Keeps the conversations and their unread messages, asking by the clock only while the live channel does not tell. */
export function followConversations(isLive: () => boolean, signal: AbortSignal) {
  const look = sharedWork((_: 'messages', isTold: boolean) => lookForMessages(isTold, signal).catch(() => {})); // the next tick looks again

  void look('messages', false);
  every(10_000, () => look('messages', isLive()), signal);
  /** Who wrote last by the live channel. A push without its event tells that this brings none. */
  const heard: number[] = [];
  const take = (user_id: number) => heard.includes(user_id) && heard.splice(heard.indexOf(user_id), 1).length > 0;
  const stopListening = onPushReceived(({ url }) => {
    const partner = Number(/one-to-one\/(\d+)/.exec(url ?? '')?.[1]);
    const check = () => !signal.aborted && !take(partner) && look('messages', false);
    if (partner) setTimeout(check, isLive() ? EVENT_MS : 0);
  });
  const stopHearing = onLiveEvent('NewOneToOneMessage', ({ message }) => {
    heard.push(message.sender.user_id);
    setTimeout(() => take(message.sender.user_id), PUSH_MS);
    countInConversations(message.sender);
    void fetchConversations();
  });
  signal.addEventListener('abort', stopListening);
  signal.addEventListener('abort', stopHearing);
}
