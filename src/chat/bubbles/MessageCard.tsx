import type { ChatViewMessage } from '@/core/records/chat';
import { Text } from '@/core/ui/Text';

/** What a bubble asks of its thread: one object for as long as the thread is open. */
export type MessageActions = {
  onReply: (message: ChatViewMessage) => void;
  /** The user has confirmed it. */
  onDelete: (message: ChatViewMessage) => void;
  /** Begins the choice of messages to forward, adds the message to it or takes it out. */
  onSelectForward: (message: ChatViewMessage) => void;
};

type Props = {
  message: ChatViewMessage;
  actions: MessageActions;
  /** Set only while messages are chosen to be forwarded. */
  isSelected?: boolean;
};

export function MessageCard({ message }: Props) {
  return <Text>{message.text}</Text>;
}
