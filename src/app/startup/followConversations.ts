import { countInConversations, fetchOneToOneConversation } from '@/chat/fetchOneToOneConversation';
import { fetchConversations } from '@/chat/messages/conversations';
import { onLiveEvent } from '@/chat/messages/liveEvents';
import { onPushReceived } from '@/platform/push';
import { every } from './every';

/** Keeps the conversations and their unread messages, asking by the clock only while the live channel does not tell. */
export function followConversations(isLive: () => boolean, signal: AbortSignal) {
  let isRunning = false;
  let isLoaded = false;

  async function load() {
    if (isRunning) return;
    isRunning = true;
    try {
      await fetchOneToOneConversation({ refresh: !isLoaded, signal });
      isLoaded = true;
    } catch {
      // the next tick loads again
    }
    isRunning = false;
  }

  void load();
  every(10_000, () => (isLoaded && isLive() ? undefined : load()), signal);
  const stopListening = onPushReceived(({ url }) => {
    if (url?.includes('one-to-one')) void load();
  });
  const stopHearing = onLiveEvent('NewOneToOneMessage', ({ message }) => {
    countInConversations(message.sender);
    void fetchConversations();
  });
  signal.addEventListener('abort', stopListening);
  signal.addEventListener('abort', stopHearing);
}
