import { ApiFailure, isOffline } from '@/core/api/ApiFailure';
import { once, untilKnown, untilOnline } from '@/core/api/formerOnce';
import { retry } from '@/core/api/retry';
import type { ChatViewMessage } from '@/core/records/chat';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { find as findFile, keep as keepFile } from '@/platform/unsentFiles';
import { postMessage } from '../api';
import { fetchConversations } from './conversations';
import { deleteAccepted } from './deleting';
import { fetchMessages } from './loading';
import { type MessageDraft, isArrival, localCopy, looksLike, moveFiles } from './localCopy';
import { messageForm } from './messageForm';
import { findAfter, newestId } from './search';
import { type Copy, inFront, isPosted, newestOf, type Thread, without } from './Thread';
import { viewMessage } from './viewMessage';

/** Of a message that breaks off each time, though there is a network. */
const BETWEEN_TRIES_MS = [3000, 3000, 3000];
/** Words hold up the messages behind them, so they don't get the time of a file. */
const WORDS_LIMIT_MS = 30_000;

/** Shows the message at once, as a stored copy that leaves when nothing is ahead of it. */
export async function sendDraft(thread: Thread, draft: MessageDraft): Promise<void> {
  const copy = localCopy(thread, draft);
  thread.setPending((pending) => [copy, ...pending]);
  await moveFiles(thread, copy, keepFile);
  sendWaiting(thread);
}

/** At each opening of the thread: what is still here goes on, and what has failed gets another chance. */
export function sendAgain(thread: Thread) {
  for (const { _id, delivery } of thread.state.pending) if (delivery.state === 'failed') setWaiting(thread, _id);
  sendWaiting(thread);
}

const setWaiting = (thread: Thread, id: number) => thread.changeCopy(id, { delivery: { state: 'waiting' } });

/** Of an earlier opening: nobody watches it any more, and its form names some things otherwise. */
const isResend = (thread: Thread, copy: Copy) => thread.earlier.has(copy._id);

/** Words leave as they were written, a reply after what it answers, and files that look alike in turn. */
const isAhead = (first: Copy, copy: Copy) =>
  first.delivery.state !== 'failed' &&
  (first._id === copy.message_parent_id ||
    (first.attachments.length === 0 && copy.attachments.length === 0) ||
    looksLike(first, copy));

function sendWaiting(thread: Thread) {
  if (thread.signal.aborted) return;
  const isUnderway = (copy: Copy) => Number(thread.inHand.has(copy._id) || isPosted(copy));
  // The oldest first; but one that has failed goes again behind a later one that is underway.
  const queue = [...thread.state.pending].reverse().sort((one, other) => isUnderway(other) - isUnderway(one));
  queue.forEach((copy, place) => {
    if (copy.delivery.state === 'failed' || thread.inHand.has(copy._id)) return;
    if (queue.slice(0, place).some((first) => isAhead(first, copy))) return;
    thread.inHand.add(copy._id);
    void deliver(thread, copy).then(() => {
      thread.inHand.delete(copy._id);
      if (thread.isReloadDue) void fetchMessages(thread);
      sendWaiting(thread);
    });
  });
}

/** Sees to a copy until it is accepted, deleted or has failed. */
async function deliver(thread: Thread, copy: Copy) {
  const { signal } = thread;
  const id = copy._id;
  const hasFiles = !isResend(thread, copy) || (await moveFiles(thread, copy, findFile));
  const attempt = async () => {
    await untilOnline(signal, () => thread.set({ isOffline: true }));
    const after = await newestBefore(thread, id);
    const send = () => (hasFiles ? post(thread, id, after) : Promise.reject(new Error('A file has gone.')));
    return once(send, () => findArrival(thread, id), { signal, mayBeThere: isPosted(thread.copy(id)) });
  };
  let message: ChatViewMessage;
  try {
    message = await retry(attempt, { signal, delaysMs: BETWEEN_TRIES_MS, unless: (failure) => !isOffline(failure) });
  } catch {
    return fail(thread, id);
  }
  const isWithdrawn = thread.copy(id)?.delivery.state === 'withdrawn';
  if (isWithdrawn && (await deleteAccepted(thread, message._id))) return drop(thread, id);
  if (!signal.aborted) accept(thread, id, message);
}

const drop = (thread: Thread, id: number) => thread.setPending((pending) => without(id, pending));

/** The line under the composer tells why a copy waits. */
const tellOffline = (thread: Thread) => (failure: unknown) => {
  if (isOffline(failure)) thread.set({ isOffline: true });
  throw failure;
};

/** The newest message that is there before the copy leaves. While that can't be told, it waits. */
async function newestBefore(thread: Thread, id: number) {
  const copy = thread.copy(id);
  if (isPosted(copy)) return copy.delivery.after;
  const { sent, firstPage } = thread.state;
  if (firstPage === 'loaded') return newestOf(sent);
  // Without the first page the list may lack one that looks like the copy.
  const load = () => newestId(thread.partnerId).catch(tellOffline(thread));
  return (await untilKnown(load, thread.signal)) ?? 0;
}

/** Only for what is surely not there. */
async function post(thread: Thread, id: number, after: number): Promise<ChatViewMessage> {
  const copy = thread.copy(id);
  if (!copy || copy.delivery.state === 'withdrawn') throw new ApiFailure('aborted', 'Deleted');

  thread.changeCopy(id, { delivery: { state: 'posted', at: Date.now(), after } });
  const form = messageForm(thread.partnerId, copy, isResend(thread, copy));
  const timeoutMs = copy.attachments.length > 0 ? undefined : WORDS_LIMIT_MS;
  return viewMessage(await postMessage(form, timeoutMs).catch(tellOffline(thread)));
}

/** What has become of a copy that may have arrived. */
async function findArrival(thread: Thread, id: number) {
  const copy = thread.copy(id);
  if (!isPosted(copy)) return undefined;
  const found = await findAfter(copy.delivery.after, thread.partnerId, (one) => isArrival(viewMessage(one), copy));
  return found && viewMessage(found);
}

/** The back end's message takes the place of the copy. */
function accept(thread: Thread, id: number, message: ChatViewMessage) {
  const copy = thread.copy(id)!;
  thread.serverIds.set(id, message._id);
  thread.localIds.set(message._id, id);
  thread.keep((stored) => inFront([message], stored), { orBegin: true });

  // Its bubble keeps the phone's files, and so loads nothing again.
  const { createdAt, attachments } = copy;
  const withParent = (other: Copy) =>
    other.message_parent_id === id ? { ...other, message_parent_id: message._id } : other;
  thread.setPending((pending) => without(id, pending).map(withParent), {
    sent: inFront([{ ...message, createdAt, attachments }], thread.state.sent),
    isOffline: false,
  });
  void fetchConversations();
}

/** It is surely not there. */
function fail(thread: Thread, id: number) {
  thread.set({ isOffline: false });
  const copy = thread.copy(id);
  if (!copy || thread.signal.aborted) return;
  if (copy.delivery.state === 'withdrawn') return drop(thread, id);
  thread.changeCopy(id, { delivery: { state: 'failed' } });
  if (isResend(thread, copy)) return;

  function tryAgain() {
    if (thread.copy(id)?.delivery.state !== 'failed') return;
    setWaiting(thread, id);
    sendWaiting(thread);
  }
  showAlert(
    text('oneToOneMessage:errorSendingMessage'),
    text('opinion:anErrorHasOccurredTryAgainIfTheProblemPersistsRefreshTheConversation'),
    {
      buttons: [
        { text: text('profilEdit:cancel'), style: 'cancel' },
        { text: text('oneToOneMessage:tryAgain'), onPress: tryAgain },
      ],
    },
  );
}
