import { createStore } from 'zustand/vanilla';
import { serialQueue } from '@/async/serialQueue';
import { assumeSent, type Delivery, type DeliveryEvent, isSentAutomatically, nextState } from '@/core/api/delivery';
import { newestIdOf } from '@/core/cache/newestCachedId';
import { toTimestamp } from '@/core/format/dates';
import type { ChatPartner, ChatViewMessage } from '@/core/records/chat';
import { perSession } from '@/core/session/perSession';
import { session } from '@/core/session/session';
import { storage } from '@/core/storage/storage';
import { isRecord, mayStoredWorkBeOutdated } from '@/core/storage/stored';

/**
 * A message that the server has not confirmed yet. `at` is the time of the last attempt. In the state `cancelling` the
 * user has deleted it: it is hidden, and if the server has received it, it is deleted there too.
 */
export type OutgoingMessage = ChatViewMessage & { delivery: Delivery<number> & { at?: number } };

export type ThreadState = {
  /** Newest first, as `sent` is. */
  pending: OutgoingMessage[];
  /** The messages on the server, from both sides. */
  sent: ChatViewMessage[];
  /** Hidden while their deletion is being sent. */
  deleting: number[];
  partner?: ChatPartner;
  isMuted: boolean;
  /** The conversation was blocked and has been deleted, so its screens close. */
  hasEnded: boolean;
  /** A message is waiting for the network. */
  isOffline: boolean;
  /** `outdated`: newer messages may be missing, and none is marked as read until the page is reloaded. */
  firstPage: 'unknown' | 'loaded' | 'outdated' | 'failed';
  olderPage: 'idle' | 'loading' | 'failed';
  nextPage: number | null;
};

type Change<Row> = (rows: Row[]) => Row[];

const canBeShown = ({ _id, user, attachments }: ChatViewMessage) =>
  typeof _id === 'number' && isRecord(user) && Array.isArray(attachments);

/**
 * Restores an unsent message at the start of the app. If its delivery state is missing or may be outdated, it may have
 * been sent, so it is searched for among the server's messages that are newer than the stored ones.
 */
function restoreOutgoing(
  outgoing: ChatViewMessage & Partial<OutgoingMessage>,
  storedMessages: ChatViewMessage[],
): OutgoingMessage {
  const unknown = {
    state: 'queued',
    fallbackBaseline: newestIdOf(storedMessages, '_id'),
    at: toTimestamp(outgoing.createdAt),
  } as const;
  const delivery = outgoing.delivery ?? unknown;
  const isOutdated = !outgoing.delivery || (outgoing.status === 'pending' && mayStoredWorkBeOutdated());
  return { ...outgoing, delivery: isOutdated ? { ...delivery, ...assumeSent(delivery) } : delivery };
}

/** The messages of one conversation, in memory and on the phone. All screens of the conversation share this object. */
export class Thread {
  readonly me = session.state().user.user_id;
  readonly signal = session.signal();
  readonly store;

  /** Maps the local ids of sent messages to their server ids, and the reverse. */
  readonly serverIds = new Map<number, number>();
  readonly localIds = new Map<number, number>();
  /** Deleted messages. An older answer that still contains them must not bring them back. */
  readonly deletedIds = new Set<number>();
  readonly queue = serialQueue();
  /** For each message sent in this run of the app: resolves when it is sent or has failed. */
  readonly deliveries = new Map<number, Promise<void>>();
  /** The unsent messages of earlier runs of the app. */
  readonly restoredIds: Set<number>;
  /** One for each visible composer. Restores the text of a failed message, or returns false if the composer isn't empty. */
  readonly restoreTextHandlers = new Set<(outgoing: OutgoingMessage) => boolean>();

  /** The running load of page 1. */
  loading?: { stop: () => void; ended: Promise<void> };
  /** Increases when the list is reset. Older pages requested before that no longer fit. */
  generation = 0;
  /** True once an older page was loaded. */
  hasPaged = false;
  /** How many screens of the conversation are open, and how many of them are visible. */
  screens = 0;
  visibleScreens = 0;
  /** The partner's newest message that was marked as read. */
  lastReadId = 0;

  constructor(readonly partnerId: number) {
    const stored = (storage.chatMessages(this.me, partnerId).get() ?? []).filter(canBeShown);
    const sent = stored.filter(({ status }) => status !== 'pending');
    const pending = (storage.chatPendingMessages(this.me, partnerId).get() ?? []).filter(canBeShown);
    this.restoredIds = new Set(pending.map(({ _id }) => _id));
    this.store = createStore<ThreadState>(() => ({
      pending: pending.map((outgoing) => restoreOutgoing(outgoing, sent)),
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

  /** The newest message id; 0 if the conversation is empty, undefined if it was never loaded on this phone. */
  get newestId() {
    return storage.chatMessages(this.me, this.partnerId).get() && newestIdOf(this.state.sent, '_id');
  }

  set(change: Partial<ThreadState>) {
    this.store.setState(change);
  }

  outgoing(id: number) {
    return this.state.pending.find(({ _id }) => _id === id);
  }

  /** True if the message is in the list, or was deleted from it. */
  hasSeen(id: number) {
    return this.deletedIds.has(id) || this.state.sent.some(({ _id }) => _id === id);
  }

  /** True if the message belongs to the loaded pages but is missing there. */
  isMissing(id: number) {
    return !this.hasSeen(id) && id > (this.state.sent.at(-1)?._id ?? 0);
  }

  /** `also` changes in the same render. */
  setPending(change: Change<OutgoingMessage>, also?: Partial<ThreadState>) {
    const pending = change(this.state.pending);
    if (!this.signal.aborted) storage.chatPendingMessages(this.me, this.partnerId).set(pending);
    this.set({ ...also, pending });
  }

  changeOutgoing(id: number, change: Partial<OutgoingMessage>) {
    this.setPending((pending) =>
      pending.map((outgoing) => (outgoing._id === id ? { ...outgoing, ...change } : outgoing)),
    );
  }

  setDelivery(id: number, change: Partial<OutgoingMessage['delivery']>) {
    this.setPending((pending) =>
      pending.flatMap((outgoing) => {
        if (outgoing._id !== id) return outgoing;
        const delivery = { ...outgoing.delivery, ...change };
        if (delivery.state === 'removed') return [];
        const isPending = isSentAutomatically(delivery.state) || delivery.state === 'cancelling';
        return { ...outgoing, delivery, status: isPending ? 'pending' : 'failed' };
      }),
    );
  }

  applyEvent(id: number, event: DeliveryEvent) {
    const outgoing = this.outgoing(id);
    if (outgoing) this.setDelivery(id, { state: nextState(outgoing.delivery.state, event) });
  }

  removePending(id: number) {
    this.setPending((pending) => withoutMessage(id, pending));
  }

  /** Changes the stored messages. If none were stored yet, the change is skipped unless `create` is set. */
  updateStored(change: Change<ChatViewMessage>, { create = false } = {}) {
    if (this.signal.aborted) return;
    const stored = storage.chatMessages(this.me, this.partnerId);
    if (create || stored.get()) stored.update((messages = []) => change(messages));
  }

  /** Adds messages, newest first. Returns false if all of them were there already. */
  add(messages: ChatViewMessage[]): boolean {
    const added = messages.filter(({ _id }) => !this.hasSeen(_id));
    if (added.length === 0) return false;
    this.updateStored((stored) => mergeMessages(added, stored));
    this.set({ sent: mergeMessages(added, this.state.sent) });
    return true;
  }

  remove(id: number) {
    const { sent, nextPage } = this.state;
    this.deletedIds.add(id);
    this.updateStored((stored) => withoutMessage(id, stored));
    // All older messages move up by one: the first message of the next page is on the page before it now.
    this.set({ sent: withoutMessage(id, sent), nextPage: nextPage && Math.max(1, nextPage - 1) });
  }

  clear() {
    this.loading?.stop();
    this.loading = undefined;
    this.updateStored(() => [], { create: true });
    this.resetPaging({ sent: [] });
  }

  /** The partner's unread messages, oldest first. */
  get unread() {
    const isUnread = ({ _id, user, status }: ChatViewMessage) =>
      user._id !== this.me && status === 'no' && _id > this.lastReadId;
    return this.state.sent.filter(isUnread).reverse();
  }

  /**
   * Marks the oldest `count` unread messages as read. Returns false if the server has counted more than are loaded:
   * then page 1 is reloaded.
   */
  countRead(count: number) {
    const { unread } = this;
    this.lastReadId = (unread[count - 1] ?? unread.at(-1))?._id ?? this.lastReadId;
    const hasMoreAbove = this.state.nextPage !== null && unread.length > 0 && unread[0] === this.state.sent.at(-1);
    const isComplete = count <= unread.length || hasMoreAbove;
    if (!isComplete) this.invalidate();
    return isComplete;
  }

  /** Page 1 is reloaded, since new messages may be missing. */
  invalidate() {
    if (this.state.firstPage === 'loaded') this.set({ firstPage: 'outdated' });
  }

  /** Starts again with page 1 alone. */
  resetPaging(state: Partial<ThreadState>) {
    this.generation++;
    this.hasPaged = false;
    this.set({ nextPage: null, olderPage: 'idle', ...state });
  }
}

export const withoutMessage = <Row extends ChatViewMessage>(id: number, rows: Row[]) =>
  rows.filter(({ _id }) => _id !== id);

/** Newest first. Sorted by id, as on the server, since two messages may have the same time. Earlier lists win. */
export const mergeMessages = (...lists: ChatViewMessage[][]): ChatViewMessage[] =>
  [
    ...new Map(
      lists
        .flat()
        .reverse()
        .map((message) => [message._id, message]),
    ).values(),
  ].sort((a, b) => b._id - a._id);

const threads = perSession(() => new Map<number, Thread>());

/** Finds a message in any conversation that is in memory. */
export const messageOf = (id: number) =>
  [...threads().values()].flatMap(({ state }) => state.sent).find(({ _id }) => _id === id);

/** The conversations that are on screen. */
export const openThreads = () => [...threads().values()].filter(({ visibleScreens }) => visibleScreens > 0);

export function threadWith(partnerId: number): Thread {
  if (!threads().has(partnerId)) threads().set(partnerId, new Thread(partnerId));
  return threads().get(partnerId)!;
}
