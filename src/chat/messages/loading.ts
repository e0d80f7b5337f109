import { isUser } from '@/core/api/checks';
import type { ChatPartner, ChatViewMessage, ThreadAnswer } from '@/core/records/chat';
import { storage } from '@/core/storage/storage';
import { loadThreadPage, loadUnreadMessages } from '../api';
import { endBlocked } from './deleting';
import { isLive } from './liveChannel';
import { accept, isSameMessage } from './matchSent';
import { mergeMessages, type Thread } from './Thread';
import { toViewMessage } from './toViewMessage';
import { updateMessageStatut } from './unreadCounts';

/** Shorter than the polling interval, so that polls don't overlap. */
const POLL_LIMIT_MS = 2500;

type Page = Awaited<ReturnType<typeof loadThreadPage>>;

const idsOf = (messages: ChatViewMessage[]) => new Set(messages.map(({ _id }) => _id));

const chatPartner = (user: Extract<ThreadAnswer, { user: unknown }>['user']): ChatPartner => ({
  user_id: user.user_id,
  user_surname: user.user_surname,
  user_name: user.user_name,
  user_username: user.user_username,
  user_civility: user.user_civility,
  user_verified: user.user_verified,
  user_gold: user.user_gold,
  prof_picture: user.profile?.prof_picture ?? null,
  connection_status: user.connection_status,
  user_badge_business: user.user_badge_business,
  user_badge_color: user.user_badge_color,
  user_badge_food: user.user_badge_food,
  user_badge_goal: user.user_badge_goal,
  user_badge_hobby: user.user_badge_hobby,
  user_match_value: user.user_match_value,
});

function updatePartner(thread: Thread, { user, isMuted }: Page) {
  const partner = isUser(user) ? chatPartner(user) : thread.state.partner;
  storage.chatPartner(thread.me, thread.partnerId).set(partner);
  thread.set({ partner, isMuted });
}

/** Returns the same object if nothing has changed, so that its bubble isn't re-rendered. Read messages stay read. */
function refreshed(thread: Thread, message: ChatViewMessage, shown?: ChatViewMessage) {
  if (!shown) return message;
  const { createdAt, attachments } = thread.localIds.has(message._id) ? shown : message;
  const status = shown.status === 'yes' ? shown.status : message.status;
  const latest = { ...message, createdAt, attachments, status };
  return JSON.stringify(shown) === JSON.stringify(latest) ? shown : latest;
}

/** Confirms a pending message that is on the page, before its own answer. Returns false if the user has deleted it. */
function confirmPending(thread: Thread, message: ChatViewMessage) {
  const outgoing = thread.state.pending.findLast(
    (other) => other.status === 'pending' && isSameMessage(message, other),
  );
  if (outgoing?.delivery.state === 'cancelling') return false;
  if (outgoing) accept(thread, outgoing._id, message);
  return true;
}

/** `before`: the messages when the page was requested. Those that were added since are kept. */
function updateFirstPage(thread: Thread, { data, nextPage }: Page, before: ChatViewMessage[]) {
  const page = data
    .map(toViewMessage)
    .reverse()
    .filter((message) => !thread.deletedIds.has(message._id) && confirmPending(thread, message))
    .reverse();
  const { sent } = thread.state;
  const [idsBefore, idsOfPage] = [idsOf(before), idsOf(page)];
  const newer = sent.filter(({ _id }) => !idsBefore.has(_id) && !idsOfPage.has(_id));

  // The older pages are kept if the last message of this page was loaded before: then there is no gap between them.
  const last = page.at(-1)?._id ?? 0;
  const isConnected = nextPage !== null && thread.hasPaged && idsBefore.has(last);
  const older = isConnected ? sent.slice(sent.findIndex(({ _id }) => _id === last) + 1) : [];
  if (!isConnected) thread.resetPaging({ nextPage });

  const shown = new Map(sent.map((message) => [message._id, message]));
  const isNewer = ({ _id }: ChatViewMessage) => newer.some((other) => other._id === _id);
  thread.updateStored((stored) => mergeMessages(page, stored.filter(isNewer)), { create: true });
  const latest = page.map((message) => refreshed(thread, message, shown.get(message._id)));
  thread.set({ sent: mergeMessages(latest, newer, older), firstPage: 'loaded' });
}

/** Loads page 1, and aborts a running load of it. It never rejects: `firstPage` has the result. */
export function fetchMessages(thread: Thread): Promise<void> {
  if (thread.signal.aborted) return Promise.resolve();
  thread.loading?.stop();
  const load = new AbortController();
  const before = thread.state.sent;
  const wasLoaded = ['loaded', 'outdated'].includes(thread.state.firstPage);
  const fail = () => thread.set({ firstPage: wasLoaded ? 'outdated' : 'failed' });

  async function run(): Promise<void> {
    const page = await loadThreadPage(thread.partnerId, 1, { signal: load.signal }).catch(() => null);
    // A newer load has replaced this one: wait for that.
    if (load.signal.aborted) return thread.loading?.ended;
    thread.loading = undefined;
    if (!page || thread.signal.aborted) return fail();
    if (page.isBlocked) return endBlocked(thread).catch(fail);
    updatePartner(thread, page);
    updateFirstPage(thread, page, before);
    void updateMessageStatut(thread);
  }
  thread.loading = { stop: () => load.abort(), ended: run() };
  return thread.loading.ended;
}

async function firstPageEnded(thread: Thread) {
  while (thread.loading) await thread.loading.ended;
}

/**
 * Loads the next older page. It starts again in three cases:
 * - `wasReset`: the list was reset during the request, so the page no longer fits.
 * - `hasShifted`: a message was deleted during the request, so a message may be missing between this page and the last.
 * - `hasNothingNew`: the page contains only messages that are in the list already.
 *
 * `previousEnd` is the last id of a page without new messages. If the next page ends with the same id, the server
 * repeats itself: then there are no further pages.
 */
export async function loadMoreMessage(thread: Thread, previousEnd?: number): Promise<void> {
  await firstPageEnded(thread);
  const { generation } = thread;
  const { nextPage, olderPage } = thread.state;
  if (nextPage === null || olderPage === 'loading' || thread.signal.aborted) return;

  thread.set({ olderPage: 'loading' });
  const page = await loadThreadPage(thread.partnerId, nextPage).catch(() => null);
  await firstPageEnded(thread);
  if (thread.signal.aborted) return;
  const wasReset = generation !== thread.generation;
  if (wasReset) return loadMoreMessage(thread);
  if (!page || page.isBlocked) {
    thread.set({ olderPage: 'failed' });
    return page ? endBlocked(thread).catch(() => {}) : undefined;
  }

  updatePartner(thread, page);
  const messages = page.data.map(toViewMessage);
  const end = messages.at(-1)?._id ?? 0;
  const older = messages.slice(messages.findLastIndex(({ _id }) => thread.hasSeen(_id)) + 1);
  const hasShifted = thread.state.nextPage !== nextPage;
  const hasNothingNew = older.length === 0;
  thread.hasPaged = true;
  thread.set({ olderPage: 'idle' });
  if (!hasShifted) {
    const hasNextPage = page.nextPage !== null && page.nextPage > nextPage && end !== previousEnd;
    thread.set({ sent: [...thread.state.sent, ...older], nextPage: hasNextPage ? page.nextPage : null });
  }
  if (hasShifted) await loadMoreMessage(thread);
  else if (hasNothingNew) await loadMoreMessage(thread, end);
}

/** Polls for new messages while the live channel is not connected. */
async function fetchUnreadMessages(thread: Thread) {
  try {
    const { data, isBlocked } = await loadUnreadMessages(thread.partnerId, { timeoutMs: POLL_LIMIT_MS });
    if (isBlocked) await endBlocked(thread);
    else if (thread.add(data.map(toViewMessage))) void updateMessageStatut(thread);
  } catch {
    thread.invalidate(); // the server returns each unread message only once, so after a lost answer only page 1 has it
  }
}

/** Loads page 1 if it is missing or outdated. Otherwise polls for new messages, unless the live channel sends them. */
export async function refreshThread(thread: Thread) {
  if (thread.loading) return;
  if (thread.state.firstPage !== 'loaded') await fetchMessages(thread);
  else if (!isLive()) await fetchUnreadMessages(thread);
}
