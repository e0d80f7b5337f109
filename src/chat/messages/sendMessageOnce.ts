import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import type { ChatMessage } from '@/core/records/chat';
import { findMessageAfter, loadNewestMessageId } from './findMessage';
import { threadWith } from './Thread';

/** Sends a message that no thread's composer has written. `isIt` knows it among the messages of the two. */
export const sendMessageOnce = (
  partner: number,
  name: string,
  send: (signal: AbortSignal) => Promise<unknown>,
  isIt: (message: ChatMessage) => boolean,
) =>
  sendWithoutDuplicate({
    name: `message ${partner} ${name}`,
    loadBaseline: () => loadNewestMessageId(partner),
    cachedBaseline: () => threadWith(partner).newest,
    send,
    find: (mark) => findMessageAfter(mark, partner, (message) => message.sender_id !== partner && isIt(message)),
  });
