import { keyValueStore } from '@/platform/keyValueStore';
import { notifyCleared, type Stored, storedFlag } from './stored';

// By default a value is deleted when the session ends. The functions around the keys in `storage.ts` change that.

type KeyPattern = string | RegExp;

const matchesAny = (patterns: KeyPattern[], key: string) =>
  patterns.some((pattern) => (typeof pattern === 'string' ? pattern === key : pattern.test(key)));

const deviceValues: Stored<never>[] = [];

/** Keeps the value for all accounts, also after a sign-out. */
export function perDevice<Value>(binding: Stored<Value>) {
  deviceValues.push(binding as unknown as Stored<never>);
  return binding;
}

const evictableKeys: KeyPattern[] = [];
keyValueStore.setDroppableKeys((key) => matchesAny(evictableKeys, key));

/** For large copies of server data. They are deleted when the disk is full. */
export function evictable<Value>(binding: Stored<Value>) {
  evictableKeys.push(binding.key);
  return binding;
}

/** `evictable` for keys that contain an id. `pattern` matches all of them, and no others. */
export function evictableEach<Ids extends unknown[], Value>(
  pattern: RegExp,
  bindingOf: (...ids: Ids) => Stored<Value>,
) {
  evictableKeys.push(pattern);
  return bindingOf;
}

const unfinishedKeys: KeyPattern[] = [];
export const isUnfinished = (key: string) => matchesAny(unfinishedKeys, key);

/**
 * For drafts, unsent content and payments. They survive a sign-out, and are restored when the same account signs in
 * again (`accountStorage.ts`).
 */
export function unfinished<Value>(binding: Stored<Value>) {
  unfinishedKeys.push(binding.key);
  return withFailedWritesNoted(binding);
}

/** `unfinished` for keys that contain an id. `pattern` matches all of them, and no others. */
export function unfinishedEach<Ids extends unknown[], Value>(
  pattern: RegExp,
  bindingOf: (...ids: Ids) => Stored<Value>,
) {
  unfinishedKeys.push(pattern);
  return (...ids: Ids) => withFailedWritesNoted(bindingOf(...ids));
}

/** True while all unfinished work is saved. */
const isUnfinishedSaved = storedFlag('unfinished_is_up_to_date');

/** A full disk may prevent a write. Then `isUnfinishedSaved` is deleted, which needs no space. */
function withFailedWritesNoted<Value>(binding: Stored<Value>): Stored<Value> {
  const set = (value: Value | null | undefined) => {
    binding.set(value);
    if (!keyValueStore.isWritten(binding.key)) isUnfinishedSaved.set(null);
  };
  return { ...binding, set, update: (change) => set(change(binding.get())) };
}

/**
 * Whether the stored unfinished work may be outdated, because the disk was full when the app tried to save its last
 * state. For example, a message that is stored as unsent may have been sent.
 */
export const mayStoredWorkBeOutdated = () => !isUnfinishedSaved.get();

/** Sets `isUnfinishedSaved` if no unsent work is stored. Called after all keys are declared. */
export function initUnfinishedSaved() {
  // Work that is sent automatically is stored in lists. Drafts are records, and don't count.
  const hasUnsentWork = (key: string) => isUnfinished(key) && keyValueStore.text(key)?.startsWith('[{');
  if (mayStoredWorkBeOutdated() && !keyValueStore.keys().some(hasUnsentWork)) isUnfinishedSaved.set(true);
}

/** Deletes everything except the `perDevice` values. */
export function clearAccountStorage() {
  const kept = deviceValues.map((binding) => [binding, binding.get()!] as const);
  clearStorage();
  for (const [binding, value] of kept) binding.set(value);
}

/** Deletes every key. */
export function clearStorage() {
  keyValueStore.clear();
  initUnfinishedSaved();
  notifyCleared();
}
