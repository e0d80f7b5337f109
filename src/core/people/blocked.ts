import { storage } from '../storage/storage';
import { useStored } from '../storage/useStored';

// The people whom the signed-in user has blocked. Their comments, buddy requests and notifications are hidden, and their
// unread messages are not counted. The ids are stored, so that this also holds before the lists are loaded.

type Blocked = ReturnType<typeof storage.blockedPeople.get>;

const isAmong = (blocked: Blocked, user_id: number) => !!blocked?.some((person) => person.user_id === user_id);

export const isBlocked = (user_id: number) => isAmong(storage.blockedPeople.get(), user_id);

/** `isBlocked` for components: they re-render when somebody is blocked or unblocked. */
export function useIsBlocked() {
  const blocked = useStored(storage.blockedPeople);
  return (user_id: number) => isAmong(blocked, user_id);
}

/** Stores the server's list. An equal list is not written again, since a change reloads the unread messages. */
export function storeBlockedPeople(people: { user_id: number }[]) {
  const blocked = storage.blockedPeople.get() ?? [];
  const isUnchanged = people.length === blocked.length && people.every(({ user_id }) => isAmong(blocked, user_id));
  if (!isUnchanged) storage.blockedPeople.set(people.map(({ user_id }) => ({ user_id })));
}

export function storeBlock(user_id: number, isNowBlocked: boolean) {
  const others = (storage.blockedPeople.get() ?? []).filter((person) => person.user_id !== user_id);
  storeBlockedPeople(isNowBlocked ? [...others, { user_id }] : others);
}
