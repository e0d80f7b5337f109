import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import type { ChatMessage } from '@/core/records/chat';
import { findMessageAfter, loadNewestMessageId } from './findMessage';
import { threadWith } from './Thread';

/** Sends a message that doesn't come from a thread's composer, such as a forward. `matches` finds it on the server. */
export const sendMessageOnce = (
  partner: number,
  name: string,
  send: (signal: AbortSignal) => Promise<unknown>,
  matches: (message: ChatMessage) => boolean,
) =>
  sendWithoutDuplicate({
    name: `message ${partner} ${name}`,
    loadBaseline: () => loadNewestMessageId(partner),
    cachedBaseline: () => threadWith(partner).newestId,
    send,
    find: (baseline) =>
      findMessageAfter(baseline, partner, (message) => message.sender_id !== partner && matches(message)),
  });
