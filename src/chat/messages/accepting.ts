import { isMissing } from '@/core/api/ApiFailure';
import type { ChatViewMessage } from '@/core/records/chat';
import { showFailure } from '@/core/ui/showFailure';
import { inLanguage } from '@/i18n/i18n';
import { deleteSentMessage } from '../api';
import { fetchConversations } from './conversations';
import { resembles } from './localCopy';
import { type Copy, inFront, type Thread, without } from './Thread';

/** The back end has the copy as this message. `shown` takes its place on screen. */
export function accept(thread: Thread, copy: Copy, message: ChatViewMessage, shown = message) {
  const { _id } = message;
  thread.serverIds.set(copy._id, _id);
  thread.localIds.set(_id, copy._id);
  thread.keep((stored) => inFront([message], stored), { orBegin: true });

  const withParent = (other: Copy) =>
    other.message_parent_id === copy._id ? { ...other, message_parent_id: _id } : other;
  thread.setPending((pending) => without(copy._id, pending).map(withParent), {
    sent: inFront([shown], thread.state.sent),
    isOffline: false,
  });
  if (copy.isWithdrawn) void deleteAccepted(thread, _id);
  else void fetchConversations();
}

/** Out of sight at once. If it fails the message comes back, and the user is told. Tells whether it is gone. */
export async function deleteAccepted(thread: Thread, id: number): Promise<boolean> {
  if (thread.state.deleting.includes(id)) return true;
  thread.set({ deleting: [...thread.state.deleting, id] });
  try {
    await deleteSentMessage(id).catch((failure: unknown) => {
      if (!isMissing(failure)) throw failure;
    });
    thread.remove(id);
    return true;
  } catch (failure) {
    showFailure(failure, inLanguage('Le message n’a pas été supprimé', 'The message was not deleted'));
    return false;
  } finally {
    thread.set({ deleting: thread.state.deleting.filter((other) => other !== id) });
  }
}

/**
 * Finds on the first page the copies whose answer was lost, so that they are not sent again. Gives the page without
 * what may be a copy still on its way: that one's answer will tell.
 */
export function recognise(thread: Thread, page: ChatViewMessage[]): ChatViewMessage[] {
  const heldBack = new Set<ChatViewMessage>();
  for (const message of [...page].reverse()) {
    if (thread.knows(message._id)) continue;
    const alike = thread.state.pending.filter((copy) => !thread.notArrived.has(copy._id) && resembles(message, copy));
    const oldest = alike.at(-1);
    if (alike.some(({ _id }) => thread.posting.has(_id))) heldBack.add(message);
    // Two pictures can't be told apart, and it is better to send one twice than the other never.
    else if (oldest && (alike.length === 1 || oldest.attachments.length === 0)) accept(thread, oldest, message);
  }

  const isSettled = ({ _id, isWithdrawn }: Copy) => isWithdrawn && !thread.posting.has(_id) && heldBack.size === 0;
  if (thread.state.pending.some(isSettled)) thread.setPending((pending) => pending.filter((copy) => !isSettled(copy)));
  thread.isReloadDue ||= heldBack.size > 0;
  return page.filter((message) => !heldBack.has(message));
}
