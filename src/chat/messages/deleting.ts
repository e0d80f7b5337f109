import { isMissing } from '@/core/api/ApiFailure';
import { once } from '@/core/api/once';
import { showFailure } from '@/core/ui/showFailure';
import { inLanguage } from '@/i18n/i18n';
import { deleteInbox, deleteSentMessage, loadThreadPage } from '../api';
import { forgetConversation } from '../conversations';
import { isLocalId } from './localCopy';
import { newestOf, type Thread } from './Thread';

/** An own message, however far it has come: what is on its way is deleted when it has arrived. */
export async function handleDeleteMessage(thread: Thread, shownId: number) {
  const id = thread.serverIds.get(shownId) ?? shownId;
  if (isLocalId(id)) thread.withdraw([id]);
  else await deleteAccepted(thread, id);
}

/** Out of sight at once. If it fails the message comes back, and the user is told. Tells whether it is gone. */
export async function deleteAccepted(thread: Thread, id: number): Promise<boolean> {
  if (thread.state.deleting.includes(id)) return true;
  // A second deletion harms nothing, and tells as much as a search.
  const remove = async () => {
    await deleteSentMessage(id).catch((failure: unknown) => {
      if (!isMissing(failure)) throw failure;
    });
    return true;
  };
  thread.set({ deleting: [...thread.state.deleting, id] });
  try {
    await once(remove, remove);
    thread.remove(id);
    return true;
  } catch (failure) {
    showFailure(failure, inLanguage('Le message n’a pas été supprimé', 'The message was not deleted'));
    return false;
  } finally {
    thread.set({ deleting: thread.state.deleting.filter((other) => other !== id) });
  }
}

/** Of all up to `last`: somebody may write meanwhile. */
async function isEmptied(partner: number, last: number) {
  const { isBlocked, data } = await loadThreadPage(partner, 1);
  // A blocked one shows nothing. Nobody writes in it either, so that it can be deleted again.
  if (isBlocked) await deleteInbox(partner);
  return isBlocked || data.every(({ chat_messages_id }) => chat_messages_id > last);
}

/** Empties the conversation, of what has not left the phone too. Rejects when the back end has not. */
export async function deleteAllMessages(thread: Thread) {
  const written = thread.state.pending.map(({ _id }) => _id);
  const last = newestOf(thread.state.sent);
  await once(
    () => deleteInbox(thread.partnerId),
    () => isEmptied(thread.partnerId, last),
  );
  forgetConversation(thread.partnerId);
  thread.withdraw(written);
  thread.clear();
}

const ending = new WeakSet<Thread>();

/** The back end no longer shows a blocked conversation: it is deleted, and its screens leave. */
export async function endBlocked(thread: Thread) {
  if (ending.has(thread) || thread.state.hasEnded) return;
  ending.add(thread);
  await deleteAllMessages(thread).finally(() => ending.delete(thread));
  thread.set({ hasEnded: thread.screens > 0 });
}
