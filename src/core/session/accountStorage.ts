import { asideStore, keyValueStore } from '@/platform/keyValueStore';
import { clearAccountStorage, storage } from '../storage/storage';
import { isUnfinished, type Stored } from '../storage/stored';
import { session } from './session';

// Unfinished work, such as unsent messages, drafts and payments, survives a sign-out. Meanwhile it is in `asideStore`,
// where no other account reads it.

const asideKey = (user_id: number, key = '') => `${user_id} ${key}`;

/** Removes what was set aside for this account, and returns it. */
function takeSetAside(user_id: number): [key: string, text: string][] {
  const keys = asideStore.keys().filter((key) => key.startsWith(asideKey(user_id)));
  return keys.map((key) => {
    const text = asideStore.text(key)!;
    asideStore.delete(key);
    return [key.slice(asideKey(user_id).length), text];
  });
}

/** Clears the storage for the next account, and sets unfinished work aside. */
export function clearForNextAccount() {
  const user_id = storage.user.get()?.user_id;
  if (user_id) {
    takeSetAside(user_id);
    for (const key of keyValueStore.keys().filter(isUnfinished)) {
      const text = keyValueStore.text(key);
      if (text && text !== '[]') asideStore.set(asideKey(user_id, key), text);
    }
  }
  clearAccountStorage();
  // Values that a full disk has refused fit now.
  for (const key of asideStore.keys()) {
    if (!asideStore.isWritten(key)) asideStore.set(key, asideStore.text(key)!);
  }
}

/** Puts the unfinished work of an account back. Called once the server has told who is signed in. */
export function restoreUnfinished(user_id: number) {
  for (const [key, text] of takeSetAside(user_id)) keyValueStore.set(key, text);
}

/** After an account was deleted: its unfinished work is deleted at the end of the session, not set aside. */
export function discardUnfinished(user_id: number) {
  storage.user.set(null);
  takeSetAside(user_id);
}

/**
 * For answers that may arrive after sign-out. Updates the value where it is now: in active storage, or in what was set
 * aside for that account. Does nothing if the account was deleted.
 */
export function storeFor<Value extends object>(
  user_id: number,
  { key, set }: Pick<Stored<Value>, 'key' | 'set'>,
  value: Value | null,
) {
  const { access_token, user } = session.state();
  const ownerId = access_token ? user.user_id : storage.user.get()?.user_id;
  const keyAside = asideKey(user_id, key);
  if (ownerId === user_id) set(value);
  else if (!value) asideStore.delete(keyAside);
  else if (asideStore.text(keyAside)) asideStore.set(keyAside, JSON.stringify(value));
}
