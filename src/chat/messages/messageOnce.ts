import { sendWithoutDuplicate } from '@/core/api/once';
import type { ChatMessage } from '@/core/records/chat';
import { findAfter, newestId } from './search';
import { threadWith } from './Thread';

/** Sends a message that no thread's composer has written. `isIt` knows it among the messages of the two. */
export const messageOnce = (
  partner: number,
  name: string,
  send: (signal: AbortSignal) => Promise<unknown>,
  isIt: (message: ChatMessage) => boolean,
) =>
  sendWithoutDuplicate({
    name: `message ${partner} ${name}`,
    loadBaseline: () => newestId(partner),
    cachedBaseline: () => threadWith(partner).newest,
    send,
    find: (mark) => findAfter(mark, partner, (message) => message.sender_id !== partner && isIt(message)),
  });
