import { keyValueStore } from '@/platform/keyValueStore';
import type { Unsubscribe } from '@/platform/unsubscribe';

/** One key of the key-value store. A stored value of another kind, left by an older version, counts as absent. */
export type Stored<Value> = {
  key: string;
  get(): Value | undefined;
  /** Nothing deletes the key. */
  set(value: Value | null | undefined): void;
  /** Reads the value of this moment, changes it and writes it back. */
  update(change: (value: Value | undefined) => Value | null | undefined): void;
};

function stored<Value>(
  key: string,
  read: (key: string) => Value | undefined,
  pack: (value: Value) => string | number | boolean,
) {
  const binding: Stored<Value> = {
    key,
    get: () => read(key),
    set(value) {
      if (value === undefined || value === null) keyValueStore.delete(key);
      else keyValueStore.set(key, pack(value));
      if (!keyValueStore.isWritten(key) && isUnfinished(key)) upToDate.set(null);
    },
    update: (change) => binding.set(change(binding.get())),
  };
  return binding;
}

const asItIs = <Value>(value: Value) => value;

export const storedText = (key: string) => stored<string>(key, keyValueStore.text, asItIs);
export const storedNumber = (key: string) => stored<number>(key, keyValueStore.number, asItIs);
export const storedFlag = (key: string) => stored<boolean>(key, keyValueStore.flag, asItIs);

export const storedChoice = <Choice extends string>(key: string, ...choices: Choice[]) =>
  stored<Choice>(key, () => choices.find((choice) => choice === keyValueStore.text(key)), asItIs);

/** What was read last, so that readers get the same object while the text is unchanged. */
const parsed = new Map<string, { text: string | undefined; value: unknown; isCurrent: boolean }>();
const listeners = new Map<string, Set<() => void>>();

function tellChange(key: string) {
  const known = parsed.get(key);
  if (known) known.isCurrent = false;
  listeners.get(key)?.forEach((listener) => listener());
}

keyValueStore.onChange(tellChange);

export function onStoredChange(key: string, listener: () => void): Unsubscribe {
  const ofKey = listeners.get(key) ?? new Set();
  listeners.set(key, ofKey.add(listener));
  return () => {
    ofKey.delete(listener);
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

function readJson(key: string, isRight: Check): unknown {
  const known = parsed.get(key);
  if (known?.isCurrent) return known.value;
  const text = keyValueStore.text(key);
  let value = known?.value;
  if (!known || known.text !== text) {
    const read = parse(text);
    value = isRight(read) ? read : undefined;
  }
  parsed.set(key, { text, value, isCurrent: true });
  return value;
}

const storedJson = <Value>(key: string, isRight: Check) =>
  stored<Value>(key, () => readJson(key, isRight) as Value | undefined, JSON.stringify);

export const storedRecord = <Value extends object>(key: string, isRight: Check = isRecord) =>
  storedJson<Value>(key, isRight);
export const storedRows = <Row extends object>(key: string) => storedJson<Row[]>(key, isRows);

// How long a value stays is said where its key is declared. One without a word ends with the session.

const phoneValues: Stored<never>[] = [];

/** Holds for the phone, whoever signs in. */
export function perDevice<Value>(binding: Stored<Value>) {
  phoneValues.push(binding as unknown as Stored<never>);
  return binding;
}

function kindOfKeys() {
  const kind: ((key: string) => boolean)[] = [];
  return {
    has: (key: string) => kind.some((isOne) => isOne(key)),
    one<Value>(binding: Stored<Value>) {
      kind.push((key) => key === binding.key);
      return binding;
    },
    /** For one of many keys, which `keys` tells from all others. */
    each<Of extends unknown[], Value>(keys: RegExp, bindingOf: (...of: Of) => Stored<Value>) {
      kind.push((key) => keys.test(key));
      return bindingOf;
    },
  };
}

/**
 * What the user wrote or paid for, and the back end may not have yet. When the session ends it is laid aside, where no
 * other account looks, until its own is back.
 */
export const { one: unfinished, each: unfinishedEach, has: isUnfinished } = kindOfKeys();

/** Deleted once a phone is too full for something unfinished, since a deletion needs no room. */
const upToDate = storedFlag('unfinished_is_up_to_date');

/** Whether what is unfinished here may lack what has become of it in an earlier run. */
export const mayBeOutdated = () => !upToDate.get();

/** Call it when all keys are known. Of what is unfinished only lists leave by themselves: a draft may stand for ever. */
export function beginUpToDate() {
  const holdsAny = (key: string) => isUnfinished(key) && keyValueStore.text(key)?.startsWith('[{');
  if (mayBeOutdated() && !keyValueStore.keys().some(holdsAny)) upToDate.set(true);
}

const large = kindOfKeys();
/** Large copies of what the back end has: on a full phone they make room for all else. */
export const { one: evictable, each: evictableEach } = large;
keyValueStore.onFull(large.has);

/** All but what holds for the phone. */
export function clearAccountStorage() {
  const kept = phoneValues.map((binding) => [binding, binding.get()!] as const);
  clearStorage();
  for (const [binding, value] of kept) binding.set(value);
}

/** Every key of the store, of whatever account. */
export function clearStorage() {
  keyValueStore.clear();
  parsed.clear();
  beginUpToDate();
  [...listeners.keys()].forEach(tellChange);
}
