import { makeOnce } from '@/core/api/once';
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
  makeOnce({
    name: `message ${partner} ${name}`,
    loadMark: () => newestId(partner),
    known: () => threadWith(partner).newest,
    send,
    find: (mark) => findAfter(mark, partner, (message) => message.sender_id !== partner && isIt(message)),
  });
