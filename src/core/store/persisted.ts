import { createStore } from 'zustand/vanilla';
import { serialQueue } from '@/async/serialQueue';
import { asyncStore } from '@/platform/asyncStore';
import type { AgoraMember } from '../records/agoras';
import type { Conversation } from '../records/chat';
import type { AccountEntry, PageEntry } from '../records/pages';
import { isRecord, isRows } from '../storage/stored';

const KEY = 'vokari-store';

const tokens = new Set(['access_token', 'user_token', 'user_create_token']);

/** This storage lies in the clear: no token goes into it, however deep it lies. JSON leaves functions out by itself. */
const asText = (parts: object) =>
  JSON.stringify(parts, (name, value: unknown) => (tokens.has(name) ? undefined : value));

function isOfKind(value: unknown, first: unknown) {
  if (Array.isArray(first)) return isRows(value);
  return first === null || typeof value === typeof first;
}

/** Stored fields lie over the first values. What an older version left in another form counts as absent. */
function restoredPart(first: object, stored: unknown) {
  const fields = isRecord(stored) ? stored : {};
  const right = Object.entries(first).filter(([field, value]) => field in fields && isOfKind(fields[field], value));
  return { ...first, ...Object.fromEntries(right.map(([field]) => [field, fields[field]])) };
}

type Parts = { ReducerMultiAccount: object };

/** Parts that are stored as one entry: restored at the start, written anew after changes. */
export function createContainer<All extends Parts>(first: All) {
  const store = createStore(() => first);

  /** A part that this version doesn't know stays as it lies. */
  function fromText(text: string | null) {
    const stored: unknown = text ? JSON.parse(text) : null;
    const parts = isRecord(stored) ? stored : {};
    const known = Object.entries(first).map(([name, part]) => [name, restoredPart(part as object, parts[name])]);
    return { ...parts, ...Object.fromEntries(known) } as All;
  }

  const restored = asyncStore
    .get(KEY)
    .then((text) => store.setState(fromText(text)))
    .catch(() => {}) // unreadable: the app starts with the first values
    .then(() => void store.subscribe(writeSoon));

  // Reads and writes wait for each other, so that the last state is the one that stays.
  const inTurn = serialQueue();
  void inTurn(KEY, () => restored);
  const write = () => asyncStore.set(KEY, asText(store.getState()));

  let isWaiting = false;
  function writeSoon() {
    if (isWaiting) return;
    isWaiting = true;
    setTimeout(() => {
      isWaiting = false;
      inTurn(KEY, write).catch(() => {}); // the next change writes the whole state again
    }, 100);
  }

  return {
    /** Settles before the first screen is drawn. Never rejects. */
    restored,
    state: store.getState,
    store,

    /** A part as a place of its own: `set` takes the fields that change. */
    part: <Name extends keyof All>(name: Name) => ({
      get: () => store.getState()[name],
      set: (fields: Partial<All[Name]>) =>
        store.setState((parts) => ({ [name]: { ...parts[name], ...fields } }) as Partial<All>),
    }),

    /** Everything but the kept accounts, back to its first values. */
    empty: () => store.setState(({ ReducerMultiAccount }) => ({ ...first, ReducerMultiAccount }), true),

    /** Leaves nothing of earlier writes, and stores the present state at once. */
    rewrite: () => inTurn(KEY, () => asyncStore.clear().finally(write)),
  };
}

/** Names and forms are those that lie on phones. */
export const firstParts = {
  /** Members and requests of the agora whose list was open last. */
  ReducerAgoraMember: {
    members: [] as AgoraMember[],
    requests: [] as AgoraMember[],
    /** The next one to ask for. */
    page: 1,
    hasMoreMembers: true,
    hasMoreRequests: true,
    number_member: 0,
    number_request: 0,
  },
  ReducerOneToOne: {
    conversations: [] as Conversation[],
    /** The next one to ask for. */
    page: 1,
    hasMore: true,
  },
  /** The accounts kept for switching, oldest first. One account may stand here once for each owner. */
  ReducerMultiAccount: { accounts: [] as AccountEntry[] },
  /** The business pages that the user administers. */
  ReducerPage: { pages: [] as PageEntry[] },
};

/** What the phone keeps outside the key-value store. */
export const persisted = createContainer(firstParts);
