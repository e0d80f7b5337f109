import { sharedWork } from '@/async/sharedWork';
import { countInConversations, lookForMessages } from '@/chat/conversations';
import { fetchConversations } from '@/chat/messages/conversations';
import { onLiveEvent } from '@/chat/messages/liveEvents';
import { onPushReceived } from '@/platform/push';
import { every } from './every';

/** Keeps the conversations and their unread messages, asking by the clock only while the live channel does not tell. */
export function followConversations(isLive: () => boolean, signal: AbortSignal) {
  const look = sharedWork((_: 'messages', isTold: boolean) => lookForMessages(isTold, signal).catch(() => {})); // the next tick looks again

  void look('messages', false);
  every(10_000, () => look('messages', isLive()), signal);
  const stopListening = onPushReceived(({ url }) => {
    if (url?.includes('one-to-one')) void look('messages', false);
  });
  const stopHearing = onLiveEvent('NewOneToOneMessage', ({ message }) => {
    countInConversations(message.sender);
    void fetchConversations();
  });
  signal.addEventListener('abort', stopListening);
  signal.addEventListener('abort', stopHearing);
}
