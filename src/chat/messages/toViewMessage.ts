import { isId } from '@/core/api/checks';
import type { ChatMessage, ChatViewMessage } from '@/core/records/chat';
import { isRecord } from '@/core/storage/stored';

/** A message can be shown only if it has an id and a sender. */
export const isMessage = (value: unknown): boolean =>
  isRecord(value) && isId(value.chat_messages_id) && isId(value.sender_id);

/** Converts a message of the server to the form in which it is shown and stored. */
export const toViewMessage = (message: ChatMessage): ChatViewMessage => ({
  _id: message.chat_messages_id,
  text: message.forwarded_message?.chat_messages_text || message.chat_messages_text,
  createdAt: message.chat_messages_datetime,
  user: { _id: message.sender_id },
  status: message.chat_messages_status,
  message_parent_id: message.message_parent_id,
  message_parent: message.message_parent,
  attachments: message.attachments ?? [],
  story: message.story ?? {},
  forwarded: message.forwarded,
  forwarded_message: message.forwarded_message ?? {},
});
