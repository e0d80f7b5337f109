import { keyValueStore } from '@/platform/keyValueStore';
import type { Unsubscribe } from '@/platform/unsubscribe';

// The types of stored values, and how long they live. The keys are in `storage.ts`.

/** One key of the key-value store. A value of the wrong type, such as one from an older version, counts as absent. */
export type Stored<Value> = {
  key: string;
  get(): Value | undefined;
  /** Null or undefined deletes the key. */
  set(value: Value | null | undefined): void;
  /** Writes what `change` returns for the current value. */
  update(change: (value: Value | undefined) => Value | null | undefined): void;
};

function stored<Value>(
  key: string,
  read: (key: string) => Value | undefined,
  serialize: (value: Value) => string | number | boolean,
) {
  const binding: Stored<Value> = {
    key,
    get: () => read(key),
    set(value) {
      if (value === undefined || value === null) keyValueStore.delete(key);
      else keyValueStore.set(key, serialize(value));
      if (!keyValueStore.isWritten(key) && isUnfinished(key)) isUnfinishedSaved.set(null);
    },
    update: (change) => binding.set(change(binding.get())),
  };
  return binding;
}

const unchanged = <Value>(value: Value) => value;

export const storedText = (key: string, isValid: (text: string) => boolean = () => true) =>
  stored<string>(
    key,
    () => {
      const text = keyValueStore.text(key);
      return text !== undefined && isValid(text) ? text : undefined;
    },
    unchanged,
  );
export const storedNumber = (key: string) => stored<number>(key, keyValueStore.number, unchanged);
export const storedFlag = (key: string) => stored<boolean>(key, keyValueStore.flag, unchanged);

export const storedChoice = <Choice extends string>(key: string, ...choices: Choice[]) =>
  stored<Choice>(key, () => choices.find((choice) => choice === keyValueStore.text(key)), unchanged);

/** The parsed values. While the stored text is unchanged, `get` returns the same object. */
const parsed = new Map<string, { text: string | undefined; value: unknown; isCurrent: boolean }>();
const listeners = new Map<string, Set<() => void>>();

function notifyChange(key: string) {
  const entry = parsed.get(key);
  if (entry) entry.isCurrent = false;
  listeners.get(key)?.forEach((listener) => listener());
}

keyValueStore.onChange(notifyChange);

export function onStoredChange(key: string, listener: () => void): Unsubscribe {
  const keyListeners = listeners.get(key) ?? new Set();
  listeners.set(key, keyListeners.add(listener));
  return () => {
    keyListeners.delete(listener);
  };
}

function parse(text: string | undefined): unknown {
  try {
    return text === undefined ? undefined : JSON.parse(text);
  } catch {
    return undefined;
  }
}

type Check = (value: unknown) => boolean;

export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
export const isRows: Check = (value) => Array.isArray(value) && value.every(isRecord);

function readJson(key: string, isValid: Check): unknown {
  const previous = parsed.get(key);
  if (previous?.isCurrent) return previous.value;
  const text = keyValueStore.text(key);
  let value = previous?.value;
  if (!previous || previous.text !== text) {
    const json = parse(text);
    value = isValid(json) ? json : undefined;
  }
  parsed.set(key, { text, value, isCurrent: true });
  return value;
}

const storedJson = <Value>(key: string, isValid: Check) =>
  stored<Value>(key, () => readJson(key, isValid) as Value | undefined, JSON.stringify);

export const storedRecord = <Value extends object>(key: string, isValid: Check = isRecord) =>
  storedJson<Value>(key, isValid);
export const storedRows = <Row extends object>(key: string) => storedJson<Row[]>(key, isRows);

// By default a value is deleted when the session ends. The following functions change that.

const deviceValues: Stored<never>[] = [];

/** Keeps the value for all accounts, also after a sign-out. */
export function perDevice<Value>(binding: Stored<Value>) {
  deviceValues.push(binding as unknown as Stored<never>);
  return binding;
}

function keyGroup() {
  const matchers: ((key: string) => boolean)[] = [];
  return {
    has: (key: string) => matchers.some((matches) => matches(key)),
    one<Value>(binding: Stored<Value>) {
      matchers.push((key) => key === binding.key);
      return binding;
    },
    /** For keys that contain an id. `pattern` matches all of them, and no others. */
    each<Ids extends unknown[], Value>(pattern: RegExp, bindingOf: (...ids: Ids) => Stored<Value>) {
      matchers.push((key) => pattern.test(key));
      return bindingOf;
    },
  };
}

/**
 * For drafts, unsent content and payments. They survive a sign-out, and are restored when the same account signs in
 * again (`accountStorage.ts`).
 */
export const { one: unfinished, each: unfinishedEach, has: isUnfinished } = keyGroup();

/**
 * True while all unfinished work is saved. Deleted when a full disk prevents a write, since deleting needs no space.
 */
const isUnfinishedSaved = storedFlag('unfinished_is_up_to_date');

/**
 * Whether the stored unfinished work may be outdated, because the disk was full when the app tried to save its last
 * state. For example, a message that is stored as unsent may have been sent.
 */
export const mayStoredWorkBeOutdated = () => !isUnfinishedSaved.get();

/**
 * Sets `isUnfinishedSaved` if no unsent work is stored. Only lists contain work that is sent automatically, so drafts
 * don't count. Called after all keys are declared.
 */
export function initUnfinishedSaved() {
  const hasUnsentWork = (key: string) => isUnfinished(key) && keyValueStore.text(key)?.startsWith('[{');
  if (mayStoredWorkBeOutdated() && !keyValueStore.keys().some(hasUnsentWork)) isUnfinishedSaved.set(true);
}

const copies = keyGroup();
/** For large copies of server data. They are deleted when the disk is full. */
export const { one: evictable, each: evictableEach } = copies;
keyValueStore.setDroppableKeys(copies.has);

/** Deletes everything except the `perDevice` values. */
export function clearAccountStorage() {
  const kept = deviceValues.map((binding) => [binding, binding.get()!] as const);
  clearStorage();
  for (const [binding, value] of kept) binding.set(value);
}

/** Deletes every key. */
export function clearStorage() {
  keyValueStore.clear();
  parsed.clear();
  initUnfinishedSaved();
  [...listeners.keys()].forEach(notifyChange);
}
