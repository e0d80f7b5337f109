import { focusManager } from '@tanstack/react-query';
import { ApiFailure, isTurnedDown } from '@/core/api/ApiFailure';
import { pause } from '@/core/api/retry';
import { perSession } from '@/core/session/perSession';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { fileSize } from '@/platform/files';
import { wholeAddress } from '@/platform/wholeAddress';
import { postMessage } from '../api';
import { accept, deleteAccepted } from './accepting';
import { fetchMessages } from './loading';
import { type Draft, isLocalId, localCopy } from './localCopy';
import { messageForm } from './messageForm';
import { type Thread, without } from './Thread';
import { viewMessage } from './viewMessage';

const TRIES_WITHOUT_NETWORK = 4;
const BETWEEN_TRIES_MS = 3000;
/** Words hold up the messages behind them, so they don't get the time of a file. */
const WORDS_LIMIT_MS = 30_000;
const CHECK_LIMIT_MS = 5000;

/** `settled`: accepted, deleted, or the session is over. */
type Outcome = 'settled' | 'offline' | 'failed';

/** The copies that are being sent, from the wait for their turn to their last try. */
const deliveries = perSession(() => new Map<number, Promise<Outcome>>());
/** Those that go out again as soon as the network is back. */
const stranded = perSession(() => new Set<number>());
/** Those that the user is being asked about: nothing but the answer sends them again. */
const inQuestion = perSession(() => new Set<number>());

function waiting(thread: Thread, id: number) {
  const copy = thread.copy(id);
  return copy && !copy.isWithdrawn && !thread.signal.aborted ? copy : undefined;
}

/** The back end has said no. After any other failure it may have the message all the same. */
const isNo = (failure: unknown) =>
  failure instanceof ApiFailure && (failure.kind === 'refused' || isTurnedDown(failure));

async function post(thread: Thread, id: number, isResend: boolean): Promise<Outcome> {
  const copy = waiting(thread, id);
  if (!copy) return 'settled';
  const hadNotArrived = thread.notArrived.delete(id);
  thread.posting.add(id);
  thread.changeCopy(id, { postedAt: Date.now() });
  try {
    const form = messageForm(thread.partnerId, copy, isResend);
    const message = viewMessage(await postMessage(form, copy.attachments.length > 0 ? undefined : WORDS_LIMIT_MS));
    thread.posting.delete(id);
    // The bubble keeps the phone's files, and so loads nothing again.
    accept(thread, thread.copy(id) ?? copy, message, {
      ...message,
      createdAt: copy.createdAt,
      attachments: copy.attachments,
    });
    if (thread.isReloadDue) void fetchMessages(thread);
    return 'settled';
  } catch (failure) {
    thread.posting.delete(id);
    if (hadNotArrived && isNo(failure)) thread.notArrived.add(id);
    if (!isNo(failure) || thread.isReloadDue) await fetchMessages(thread, CHECK_LIMIT_MS);
    if (!waiting(thread, id)) return 'settled';
    return failure instanceof ApiFailure && failure.kind === 'offline' ? 'offline' : 'failed';
  }
}

/** Words leave in the order in which they were written, and a reply after what it answers. Files hold up no other. */
function ahead(thread: Thread, id: number) {
  const parent = thread.copy(id)?.message_parent_id;
  return thread.state.pending
    .filter(({ _id, attachments }) => _id !== id && (attachments.length === 0 || _id === parent))
    .map(({ _id }) => deliveries().get(_id));
}

/** The system empties the folders of picked files when it likes, and iOS never ends a request whose file is missing. */
async function hasItsFiles(thread: Thread, id: number) {
  const uris = thread.copy(id)?.attachments.flatMap((file) => [file.attach_url, file.attach_thumbnail]) ?? [];
  const sizes = await Promise.allSettled(uris.map((uri) => uri && fileSize(wholeAddress(uri))));
  return sizes.every(({ status }) => status === 'fulfilled');
}

function deliver(thread: Thread, id: number, { tries, isResend }: { tries: number; isResend: boolean }) {
  const [running, withoutNetwork] = [deliveries(), stranded()];
  async function run() {
    await Promise.all(ahead(thread, id));
    let outcome = isResend && !(await hasItsFiles(thread, id)) ? 'failed' : await post(thread, id, isResend);
    for (let tried = 1; outcome === 'offline'; tried++) {
      if (!isResend) thread.set({ isOffline: true });
      if (tried === tries) break;
      await pause(BETWEEN_TRIES_MS, thread.signal).catch(() => {});
      outcome = await post(thread, id, isResend);
    }
    if (outcome === 'offline') withoutNetwork.add(id);
    running.delete(id);
    return outcome;
  }
  withoutNetwork.delete(id);
  if (!running.has(id)) running.set(id, run());
  return running.get(id)!;
}

/**
 * Shows the message at once and sends it. Where that fails, `takeBack` is offered the draft: if the composer takes it,
 * the message is no longer pending; if not, it stays with its clock.
 */
export async function sendDraft(thread: Thread, draft: Draft, takeBack: (draft: Draft) => boolean): Promise<void> {
  const copy = localCopy(thread, draft);
  const id = copy._id;
  const hasFiles = draft.files.length > 0;
  thread.notArrived.add(id);
  thread.setPending((pending) => [copy, ...pending]);

  function giveBack() {
    if (waiting(thread, id) && !deliveries().has(id) && takeBack(draft))
      thread.setPending((pending) => without(id, pending));
  }
  async function send() {
    if (!waiting(thread, id)) return;
    const outcome = await deliver(thread, id, { tries: hasFiles ? TRIES_WITHOUT_NETWORK : 1, isResend: false });
    if (outcome === 'settled') return;
    if (!focusManager.isFocused()) {
      await backInFront();
      // A thread that comes into view sends it again by itself.
      if (thread.watchers > 0 || !waiting(thread, id)) return;
    }
    // Whoever has left the thread sees neither its banner nor the clock.
    if (outcome === 'failed' || thread.watchers === 0) showUnsent(id, giveBack, () => void send());
    else if (!hasFiles) giveBack();
  }
  await send();
}

const backInFront = () =>
  new Promise<void>((resolve) => {
    const stop = focusManager.subscribe(() => {
      stop();
      resolve();
    });
  });

function showUnsent(id: number, onCancel: () => void, onRetry: () => void) {
  const asked = inQuestion().add(id);
  const answer = (then?: () => void) => () => {
    asked.delete(id);
    then?.();
  };
  showAlert(
    text('oneToOneMessage:errorSendingMessage'),
    text('opinion:anErrorHasOccurredTryAgainIfTheProblemPersistsRefreshTheConversation'),
    {
      buttons: [
        { text: text('profilEdit:cancel'), style: 'cancel', onPress: answer(onCancel) },
        { text: text('oneToOneMessage:tryAgain'), onPress: answer(onRetry) },
      ],
      onDismiss: answer(),
    },
  );
}

/** The copies that nobody is sending: all of them, or those that only lacked the network. */
export const idleCopies = (thread: Thread, which: 'all' | 'stranded') =>
  thread.state.pending
    .map(({ _id }) => _id)
    .filter((id) => !deliveries().has(id) && !inQuestion().has(id) && (which === 'all' || stranded().has(id)));

/** Sends copies again, the oldest first. One that fails keeps its clock. */
export async function resendMessages(thread: Thread, ids: number[]) {
  const left = ids.filter((id) => waiting(thread, id)).reverse();
  await Promise.all(left.map((id) => deliver(thread, id, { tries: TRIES_WITHOUT_NETWORK, isResend: true })));
}

/** An own message, however far it has come: what is on its way is deleted when it has arrived. */
export async function handleDeleteMessage(thread: Thread, shownId: number) {
  const id = thread.serverIds.get(shownId) ?? shownId;
  if (!isLocalId(id)) {
    // Its answer may be all that has failed.
    if (!(await deleteAccepted(thread, id))) await fetchMessages(thread);
  } else if (thread.notArrived.has(id)) {
    thread.setPending((pending) => without(id, pending));
  } else {
    thread.changeCopy(id, { isWithdrawn: true });
    if (!thread.posting.has(id)) await fetchMessages(thread);
  }
}
