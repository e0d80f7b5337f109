import { asideStore, keyValueStore } from '@/platform/keyValueStore';
import { clearAccountStorage, storage } from '../storage/storage';
import { isUnfinished, type Stored } from '../storage/stored';
import { session } from './session';

const placeOf = (user_id: number, key = '') => `${user_id} ${key}`;

function take(user_id: number): [key: string, text: string][] {
  const places = asideStore.keys().filter((place) => place.startsWith(placeOf(user_id)));
  return places.map((place) => {
    const text = asideStore.text(place)!;
    asideStore.delete(place);
    return [place.slice(placeOf(user_id).length), text];
  });
}

/** Empties the storage for the next account. What is unfinished is laid aside for the one whose it is. */
export function clearForNextAccount() {
  const user_id = storage.user.get()?.user_id;
  if (user_id) {
    take(user_id);
    for (const key of keyValueStore.keys().filter(isUnfinished)) {
      const text = keyValueStore.text(key);
      if (text && text !== '[]') asideStore.set(placeOf(user_id, key), text);
    }
  }
  clearAccountStorage();
  // What a full phone did not take has room now.
  for (const place of asideStore.keys()) {
    if (!asideStore.isWritten(place)) asideStore.set(place, asideStore.text(place)!);
  }
}

/** Call it when it turns out who has signed in. */
export function restoreUnfinished(user_id: number) {
  for (const [key, text] of take(user_id)) keyValueStore.set(key, text);
}

/** For an account that has been deleted: what is unfinished is nobody's now, and goes with the session. */
export function discardUnfinished(user_id: number) {
  storage.user.set(null);
  take(user_id);
}

/**
 * For an answer that may come after its session: changes what was stored before the request left, wherever that lies by
 * now. Nothing of a deleted account does.
 */
export function storeFor<Value extends object>(
  user_id: number,
  { key, set }: Pick<Stored<Value>, 'key' | 'set'>,
  value: Value | null,
) {
  const { access_token, user } = session.state();
  const ownerId = access_token ? user.user_id : storage.user.get()?.user_id;
  const place = placeOf(user_id, key);
  if (ownerId === user_id) set(value);
  else if (!value) asideStore.delete(place);
  else if (asideStore.text(place)) asideStore.set(place, JSON.stringify(value));
}
