import { sendWithoutDuplicate } from '@/core/api/exactlyOnce';
import type { ChatMessage } from '@/core/records/chat';
import { findMessageAfter, loadNewestMessageId } from './findMessage';
import { threadWith } from './Thread';

type Submission = {
  /** The same for all attempts to send this message. */
  name: string;
  send: (signal: AbortSignal) => Promise<unknown>;
  /** Recognises the sent message among the user's messages on the server. */
  matches: (message: ChatMessage) => boolean;
};

/** Sends a message that doesn't come from a thread's composer, such as a forward. */
export const sendMessageOnce = (partner: number, { name, send, matches }: Submission) =>
  sendWithoutDuplicate({
    name: `message ${partner} ${name}`,
    loadBaseline: () => loadNewestMessageId(partner),
    cachedBaseline: () => threadWith(partner).newestId,
    send,
    find: (baseline) =>
      findMessageAfter(baseline, partner, (message) => message.sender_id !== partner && matches(message)),
  });
