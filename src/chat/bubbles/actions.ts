import type { ChatViewMessage } from '@/core/records/chat';

/** What the user can do with a message. The object stays the same while the thread is open. */
export type MessageActions = {
  onReply: (message: ChatViewMessage) => void;
  onDelete: (message: ChatViewMessage) => void;
  /** Only for a message that has failed. */
  onSendAgain: (message: ChatViewMessage) => void;
  /** Starts the selection of messages to forward, with this one selected. */
  onForward: (message: ChatViewMessage) => void;
  /** Adds the message to the selection, or removes it. */
  onSelectForward: (message: ChatViewMessage) => void;
};
