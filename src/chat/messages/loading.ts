import { isUser } from '@/core/api/checks';
import type { ChatPartner, ChatViewMessage, ThreadAnswer } from '@/core/records/chat';
import { storage } from '@/core/storage/storage';
import { loadThreadPage, loadUnreadMessages } from '../api';
import { updateMessageStatut } from './unreadCounts';
import { endBlocked } from './deleting';
import { isLive } from './liveChannel';
import { accept, isSameMessage } from './matchSent';
import { merged, type Thread } from './Thread';
import { toViewMessage } from './toViewMessage';

/** One poll has ended before the next begins. */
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

function takePartner(thread: Thread, { user, isMuted }: Page) {
  const partner = isUser(user) ? chatPartner(user) : thread.state.partner;
  storage.chatPartner(thread.me, thread.partnerId).set(partner);
  thread.set({ partner, isMuted });
}

/** What has not changed stays the same object, so that its bubble is not drawn again. What was read stays read. */
function refreshed(thread: Thread, message: ChatViewMessage, shown?: ChatViewMessage) {
  if (!shown) return message;
  const { createdAt, attachments } = thread.localIds.has(message._id) ? shown : message;
  const status = shown.status === 'yes' ? shown.status : message.status;
  const latest = { ...message, createdAt, attachments, status };
  return JSON.stringify(shown) === JSON.stringify(latest) ? shown : latest;
}

/** What has become of a copy, though its answer is still to come. Tells whether it may be shown. */
function takeArrival(thread: Thread, message: ChatViewMessage) {
  const copy = thread.state.pending.findLast((one) => one.status === 'pending' && isSameMessage(message, one));
  if (copy?.delivery.state === 'cancelling') return false;
  if (copy) accept(thread, copy._id, message);
  return true;
}

/** `before` is what the list held when the page was asked for: anything else has come since, and stays. */
function takeFirstPage(thread: Thread, { data, nextPage }: Page, before: ChatViewMessage[]) {
  const page = data
    .map(toViewMessage)
    .reverse()
    .filter((message) => !thread.gone.has(message._id) && takeArrival(thread, message))
    .reverse();
  const { sent } = thread.state;
  const [idsBefore, idsOfPage] = [idsOf(before), idsOf(page)];
  const newer = sent.filter(({ _id }) => !idsBefore.has(_id) && !idsOfPage.has(_id));

  // Whoever has scrolled back keeps the older pages, as long as this one leads on to them.
  const last = page.at(-1)?._id ?? 0;
  const leadsOn = nextPage !== null && thread.hasPaged && idsBefore.has(last);
  const older = leadsOn ? sent.slice(sent.findIndex(({ _id }) => _id === last) + 1) : [];
  if (!leadsOn) thread.resetPaging({ nextPage });

  const shown = new Map(sent.map((message) => [message._id, message]));
  const isNewer = ({ _id }: ChatViewMessage) => newer.some((one) => one._id === _id);
  thread.keep((stored) => merged(page, stored.filter(isNewer)), { orBegin: true });
  const latest = page.map((message) => refreshed(thread, message, shown.get(message._id)));
  thread.set({ sent: merged(latest, newer, older), firstPage: 'loaded' });
}

/** Loads the first page, in place of one that is on its way. Never rejects: `firstPage` tells how it went. */
export function fetchMessages(thread: Thread): Promise<void> {
  if (thread.signal.aborted) return Promise.resolve();
  thread.loading?.stop();
  const load = new AbortController();
  const before = thread.state.sent;
  const wasLoaded = ['loaded', 'outdated'].includes(thread.state.firstPage);
  const fail = () => thread.set({ firstPage: wasLoaded ? 'outdated' : 'failed' });

  async function run(): Promise<void> {
    const page = await loadThreadPage(thread.partnerId, 1, { signal: load.signal }).catch(() => null);
    // Whoever waits for this one waits for the one that has overtaken it.
    if (load.signal.aborted) return thread.loading?.ended;
    thread.loading = undefined;
    if (!page || thread.signal.aborted) return fail();
    if (page.isBlocked) return endBlocked(thread).catch(fail);
    takePartner(thread, page);
    takeFirstPage(thread, page, before);
    void updateMessageStatut(thread);
  }
  thread.loading = { stop: () => load.abort(), ended: run() };
  return thread.loading.ended;
}

async function firstPageEnded(thread: Thread) {
  while (thread.loading) await thread.loading.ended;
}

/**
 * The next older page; where new messages have pushed known ones into it, the one after as well. A page that ends where
 * the one `before` it did leads nowhere, whatever the back end says.
 */
export async function loadMoreMessage(thread: Thread, before?: number): Promise<void> {
  await firstPageEnded(thread);
  const { generation: beginning } = thread;
  const { nextPage, olderPage } = thread.state;
  if (nextPage === null || olderPage === 'loading' || thread.signal.aborted) return;

  thread.set({ olderPage: 'loading' });
  const page = await loadThreadPage(thread.partnerId, nextPage).catch(() => null);
  await firstPageEnded(thread);
  if (thread.signal.aborted) return;
  if (beginning !== thread.generation) return loadMoreMessage(thread); // the list asks once for each length
  if (!page || page.isBlocked) {
    thread.set({ olderPage: 'failed' });
    return page ? endBlocked(thread).catch(() => {}) : undefined;
  }

  takePartner(thread, page);
  const messages = page.data.map(toViewMessage);
  const last = messages.at(-1)?._id ?? 0;
  const older = messages.slice(messages.findLastIndex(({ _id }) => thread.knows(_id)) + 1);
  // After a deletion meanwhile this page may have left out a message: the one before is asked for first.
  const hasShifted = thread.state.nextPage !== nextPage;
  thread.hasPaged = true;
  thread.set({ olderPage: 'idle' });
  if (!hasShifted) {
    const further = page.nextPage !== null && page.nextPage > nextPage && last !== before ? page.nextPage : null;
    thread.set({ sent: [...thread.state.sent, ...older], nextPage: further });
  }
  if (hasShifted || older.length === 0) await loadMoreMessage(thread, hasShifted ? undefined : last);
}

/** Stands in for the live channel. */
async function fetchUnreadMessages(thread: Thread) {
  try {
    const { data, isBlocked } = await loadUnreadMessages(thread.partnerId, { timeoutMs: POLL_LIMIT_MS });
    if (isBlocked) await endBlocked(thread);
    else if (thread.add(data.map(toViewMessage))) void updateMessageStatut(thread);
  } catch {
    thread.invalidate(); // an answer that was lost is not told again
  }
}

/** Asks for what is missing: the first page, or what the live channel doesn't tell. */
export async function catchUp(thread: Thread) {
  if (thread.loading) return;
  if (thread.state.firstPage !== 'loaded') await fetchMessages(thread);
  else if (!isLive()) await fetchUnreadMessages(thread);
}
