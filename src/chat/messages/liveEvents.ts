import { isId, isUser } from '@/core/api/checks';
import type { LiveEvents } from '@/core/records/chat';
import { session } from '@/core/session/session';
import { isRecord } from '@/core/storage/stored';
import type { Remove } from '@/platform/remove';
import { isMessage } from './viewMessage';

type Name = keyof LiveEvents;

const namesPartner = (data: Record<string, unknown>) => isId(data.corresponding_user_id);

/** Nobody sees what another account was sent. */
function isForMe({ receiver_id }: Record<string, unknown>) {
  const me = session.state().user.user_id;
  return Number(receiver_id ?? me) === me;
}

const isWhole: Record<Name, (data: Record<string, unknown>) => boolean> = {
  NewOneToOneMessage: ({ message }) =>
    isRecord(message) && isMessage(message) && isUser(message.sender) && isForMe(message),
  ReadOneToOneConversation: namesPartner,
  DeleteOneToOneMessage: (data) => namesPartner(data) && isId(data.chat_messages_id),
  ClearOneToOneConversation: namesPartner,
};

const listeners = new Set<{ name: string; listener: (data: never) => void }>();

/**
 * Hears every event of a kind, one by one, also while the screen is hidden. What came before is not told.
 *
 *     useEffect(() => onLiveEvent('NewOneToOneMessage', ({ message }) => …), []);
 */
export function onLiveEvent<Event extends Name>(name: Event, listener: (data: LiveEvents[Event]) => void): Remove {
  const entry = { name, listener };
  listeners.add(entry);
  return () => {
    listeners.delete(entry);
  };
}

/** Whatever the channel brings. What is no whole event of the chat is dropped. */
export function tellLiveEvent(name: string, data: unknown) {
  if (!Object.hasOwn(isWhole, name) || !isRecord(data) || !isWhole[name as Name](data)) return;
  for (const entry of [...listeners]) {
    try {
      if (entry.name === name) entry.listener(data as never);
    } catch {
      // The others still hear of it, and the next load mends what this one has missed.
    }
  }
}
