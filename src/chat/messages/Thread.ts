import { createStore } from 'zustand/vanilla';
import { instantOf } from '@/core/format/dates';
import type { ChatPartner, ChatViewMessage } from '@/core/records/chat';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { isRecord } from '@/core/storage/stored';

/**
 * How a copy stands, in the store too:
 * - waiting: it is surely not there, and leaves in its turn, when there is a network.
 * - posted: its request has left at `at`. Until the answer or a search tells, nobody knows whether it has arrived.
 * - withdrawn: posted, then deleted by the user. Out of sight, and deleted again where it turns out to have arrived.
 * - failed: it is surely not there, and the user was told. It waits again when they say so, or open the thread.
 */
export type Delivery = { state: 'waiting' | 'failed' } | Posted;
/** `after`: the newest message that was there before. */
export type Posted = { state: 'posted' | 'withdrawn'; at: number; after: number };

/** A message that the back end has not accepted yet. */
export type Copy = ChatViewMessage & { delivery: Delivery };

export type ThreadState = {
  /** Newest first, as `sent` is. */
  pending: Copy[];
  /** What the back end has, from both sides. */
  sent: ChatViewMessage[];
  /** Out of sight while their deletion is on its way. */
  deleting: number[];
  partner?: ChatPartner;
  isMuted: boolean;
  /** The conversation was blocked and has been deleted: its screens leave. */
  hasEnded: boolean;
  /** A message waits for the network. */
  isOffline: boolean;
  firstPage: 'unknown' | 'loaded' | 'failed';
  olderPage: 'idle' | 'loading' | 'failed';
  nextPage: number | null;
};

type Change<Row> = (rows: Row[]) => Row[];

const canBeShown = ({ _id, user, attachments }: ChatViewMessage) =>
  typeof _id === 'number' && isRecord(user) && Array.isArray(attachments);

export const newestOf = (messages: ChatViewMessage[]) => Math.max(0, ...messages.map(({ _id }) => _id));

/** An older version has not stored any: what it left may have arrived, but is none of those that it knew. */
const withDelivery =
  (known: ChatViewMessage[]) =>
  (copy: ChatViewMessage & Partial<Copy>): Copy => ({
    ...copy,
    delivery: copy.delivery ?? { state: 'posted', at: instantOf(copy.createdAt), after: newestOf(known) },
  });

/** One conversation, whoever shows it and whether anybody does: its messages in memory and on the phone. */
export class Thread {
  readonly me = session.state().user.user_id;
  readonly signal = session.signal();
  readonly store;

  /** The ids of accepted copies: the back end's by the phone's, and the other way round. */
  readonly serverIds = new Map<number, number>();
  readonly localIds = new Map<number, number>();
  /** Deleted for good: a late answer doesn't bring them back. */
  readonly gone = new Set<number>();
  /** Copies that somebody sees to, so that nobody else does. */
  readonly inHand = new Set<number>();

  /** The first page that is on its way. */
  loading?: { stop: () => void; ended: Promise<void> };
  /** The first page told something of a message whose answer was still to come. */
  isReloadDue = false;
  /** Counts the times that the list began anew: an older page of before no longer fits. */
  beginning = 0;
  hasPaged = false;
  /** Copies of before the first of its screens opened. */
  earlier = new Set<number>();
  /** The screens that are open, and those of them that are in view. */
  screens = 0;
  watchers = 0;

  constructor(readonly partnerId: number) {
    const stored = (storage.chatMessages(this.me, partnerId).get() ?? []).filter(canBeShown);
    const sent = stored.filter(({ status }) => status !== 'pending');
    const pending = (storage.chatPendingMessages(this.me, partnerId).get() ?? []).filter(canBeShown);
    this.store = createStore<ThreadState>(() => ({
      pending: pending.map(withDelivery(sent)),
      sent,
      deleting: [],
      partner: storage.chatPartner(this.me, partnerId).get(),
      isMuted: false,
      hasEnded: false,
      isOffline: false,
      firstPage: 'unknown',
      olderPage: 'idle',
      nextPage: null,
    }));
  }

  get state() {
    return this.store.getState();
  }

  set(change: Partial<ThreadState>) {
    this.store.setState(change);
  }

  copy(id: number) {
    return this.state.pending.find(({ _id }) => _id === id);
  }

  knows(id: number) {
    return this.gone.has(id) || this.state.sent.some(({ _id }) => _id === id);
  }

  /** With whatever else must change in the same draw. */
  setPending(change: Change<Copy>, also?: Partial<ThreadState>) {
    const pending = change(this.state.pending);
    if (!this.signal.aborted) storage.chatPendingMessages(this.me, this.partnerId).set(pending);
    this.set({ ...also, pending });
  }

  changeCopy(id: number, change: Partial<Copy>) {
    this.setPending((pending) => pending.map((copy) => (copy._id === id ? { ...copy, ...change } : copy)));
  }

  /** Deletes copies. What may have arrived is kept until it is known. */
  withdraw(ids: number[]) {
    this.setPending((pending) =>
      pending.flatMap((copy) => {
        if (!ids.includes(copy._id)) return copy;
        return isPosted(copy) ? { ...copy, delivery: { ...copy.delivery, state: 'withdrawn' } } : [];
      }),
    );
  }

  /** Changes the stored messages as they are at this moment. Where there are none, only `orBegin` writes any. */
  keep(change: Change<ChatViewMessage>, { orBegin = false } = {}) {
    if (this.signal.aborted) return;
    const stored = storage.chatMessages(this.me, this.partnerId);
    if (orBegin || stored.get()) stored.update((messages = []) => change(messages));
  }

  /** New messages, newest first. Tells whether any was. */
  add(messages: ChatViewMessage[]): boolean {
    const unknown = messages.filter(({ _id }) => !this.knows(_id));
    if (unknown.length === 0) return false;
    this.keep((stored) => inFront(unknown, stored));
    this.set({ sent: [...unknown, ...this.state.sent] });
    return true;
  }

  remove(id: number) {
    const { sent, nextPage } = this.state;
    this.gone.add(id);
    this.keep((stored) => without(id, stored));
    // Every older message moves up by one, the first of the next page into the one before.
    this.set({ sent: without(id, sent), nextPage: nextPage && Math.max(1, nextPage - 1) });
  }

  clear() {
    this.loading?.stop();
    this.loading = undefined;
    this.keep(() => [], { orBegin: true });
    this.beginAnew({ sent: [] });
  }

  /** Forgets how far the list was paged back. */
  beginAnew(state: Partial<ThreadState>) {
    this.beginning++;
    this.hasPaged = false;
    this.set({ nextPage: null, olderPage: 'idle', ...state });
  }
}

/** It may have arrived. */
export const isPosted = (copy?: Copy): copy is Copy & { delivery: Posted } => !!copy && 'after' in copy.delivery;

export const without = <Row extends ChatViewMessage>(id: number, rows: Row[]) => rows.filter(({ _id }) => _id !== id);

export const inFront = (messages: ChatViewMessage[], rows: ChatViewMessage[]) => [
  ...messages.filter(({ _id }) => !rows.some((row) => row._id === _id)),
  ...rows,
];

const threads = perSession(() => new Map<number, Thread>());

export function threadWith(partnerId: number): Thread {
  if (!threads().has(partnerId)) threads().set(partnerId, new Thread(partnerId));
  return threads().get(partnerId)!;
}
