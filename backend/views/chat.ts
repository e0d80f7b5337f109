import type { ChatMessage, Conversation, MessageSender } from '@/core/records/chat';
import { newestFirst } from '../core/order';
import type { View } from '../core/routes';
import type { StoredMessage } from '../rows/chatsAgorasStories';
import type { State } from '../state';
import { attachmentsOf } from './opinions';
import { connectionOf, lastActivityOf, userOf, userRow } from './people';

/** All messages between two people, newest first. */
export function threadOf(state: State, userA: number, userB: number): StoredMessage[] {
  return newestFirst(
    state.messages.filter(
      ({ sender_id, receiver_id }) =>
        (sender_id === userA && receiver_id === userB) || (sender_id === userB && receiver_id === userA),
    ),
    (message) => message.chat_messages_datetime,
  );
}

export function messageRecord(view: View, message: StoredMessage): ChatMessage {
  const parent = view.state.messages.get(message.message_parent_id);
  const source = view.state.messages.get(message.forwarded_from);
  return {
    ...messageAlone(view, message),
    message_parent: parent ? messageAlone(view, parent) : null,
    forwarded_message: source ? messageAlone(view, source) : null,
  };
}

/** A message without its parent and the message that it forwards. */
function messageAlone(view: View, message: StoredMessage): ChatMessage {
  const story = view.state.stories.get(message.story_id);
  return {
    chat_messages_id: message.chat_messages_id,
    sender_id: message.sender_id,
    receiver_id: message.receiver_id,
    chat_messages_text: message.chat_messages_text,
    chat_messages_datetime: message.chat_messages_datetime,
    chat_messages_status: message.read ? 'yes' : 'no',
    message_parent_id: message.message_parent_id,
    message_parent: null,
    forwarded: message.forwarded_from === null ? 0 : 1,
    forwarded_message: null,
    story: story
      ? {
          story_id: story.story_id,
          user_id: story.user_id,
          caption_text: story.caption_text,
          attach_type: story.media && story.media.kind !== 'document' ? story.media.kind : null,
          attach_url: story.media?.url ?? null,
        }
      : null,
    attachments: attachmentsOf(view, 'message', message.chat_messages_id),
  };
}

/** A message with its author, as in live events. */
export function messageWithSender(view: View, message: StoredMessage): ChatMessage & { sender: MessageSender } {
  const sender = userOf(view.state, message.sender_id);
  return {
    ...messageRecord(view, message),
    sender: { ...userRow(view, sender.user_id), user_last_activity: lastActivityOf(view.state, sender) },
  };
}

/** A conversation: the partner, with the viewer's unread messages. */
export function conversation(view: View, partner: number): Conversation {
  const { state, viewer } = view;
  const user = userOf(state, partner);
  const unread = threadOf(state, viewer.user_id, partner).filter(
    (message) => message.sender_id === partner && !message.read,
  );
  return {
    ...userRow(view, partner),
    user_last_activity: lastActivityOf(state, user),
    connection_status: connectionOf(state, user),
    sent_messages_count: unread.length,
    sent_messages: unread.map((message) => messageRecord(view, message)),
  };
}
