import type { ChatViewMessage } from '@/core/records/chat';

/** What a bubble asks of its thread: one object for as long as the thread is open. */
export type MessageActions = {
  onReply: (message: ChatViewMessage) => void;
  onDelete: (message: ChatViewMessage) => void;
  /** One that has failed. */
  onSendAgain: (message: ChatViewMessage) => void;
  /** Begins the choice of messages to forward, with this one alone. */
  onForward: (message: ChatViewMessage) => void;
  /** Adds the message to that choice, or takes it out. */
  onSelectForward: (message: ChatViewMessage) => void;
};
