import { logCaught } from '@/async/logBug';
import { isId, isUser } from '@/core/api/checks';
import type { LiveEvents } from '@/core/records/chat';
import { session } from '@/core/session/session';
import { isRecord } from '@/core/storage/stored';
import type { Unsubscribe } from '@/platform/unsubscribe';
import { isMessage } from './toViewMessage';

type EventName = keyof LiveEvents;

const hasPartnerId = (data: Record<string, unknown>) => isId(data.corresponding_user_id);

/** After a switch of accounts, an event may still be for the other account. */
function isForMe({ receiver_id }: Record<string, unknown>) {
  const me = session.state().user.user_id;
  return (receiver_id ?? me) === me;
}

/** The server may send ids as strings. */
const withNumbers = (data: unknown): unknown =>
  JSON.parse(JSON.stringify(data ?? null), (name, value: unknown) =>
    name.endsWith('_id') && typeof value === 'string' ? Number(value) : value,
  );

const isComplete: Record<EventName, (data: Record<string, unknown>) => boolean> = {
  NewOneToOneMessage: ({ message }) =>
    isRecord(message) && isMessage(message) && isUser(message.sender) && isForMe(message),
  ReadOneToOneConversation: hasPartnerId,
  DeleteOneToOneMessage: (data) => hasPartnerId(data) && isId(data.chat_messages_id),
  ClearOneToOneConversation: hasPartnerId,
};

const listeners = new Set<{ name: string; listener: (data: never) => void }>();

/**
 * Calls the listener for each event of this name from now on, also while the screen is hidden.
 *
 *     useEffect(() => onLiveEvent('NewOneToOneMessage', ({ message }) => …), []);
 */
export function onLiveEvent<Name extends EventName>(
  name: Name,
  listener: (data: LiveEvents[Name]) => void,
): Unsubscribe {
  const entry = { name, listener };
  listeners.add(entry);
  return () => {
    listeners.delete(entry);
  };
}

/** Passes an event of the channel to its listeners. Unknown and incomplete events are ignored. */
export function dispatchLiveEvent(name: string, sent: unknown) {
  if (!Object.hasOwn(isComplete, name)) return;
  const data = withNumbers(sent);
  if (!isRecord(data) || !isComplete[name as EventName](data)) return;
  for (const entry of [...listeners]) {
    try {
      if (entry.name === name) entry.listener(data as never);
    } catch (error) {
      logCaught(error);
      // The other listeners are still called. The next load corrects what this listener has not updated.
    }
  }
}
