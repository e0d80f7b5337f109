import { fetchOneToOneConversation } from '@/chat/fetchOneToOneConversation';
import { onPushReceived } from '@/platform/push';
import { every } from './every';

/** Keeps the unread messages of the chat tab, asking for them only while the live channel does not tell. */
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
  signal.addEventListener('abort', stopListening);
}
