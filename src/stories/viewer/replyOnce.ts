import { messageOnce } from '@/chat/messages/messageOnce';
import type { Story } from '@/core/records/stories';
import { sendReply } from '../api';

/** Sends one answer to a story, also where the answer to that is lost. A back end may trim its words. */
export const replyOnce = ({ story_id, user_id }: Story, words: string) =>
  messageOnce(
    user_id,
    `reply ${story_id} ${words}`,
    () => sendReply(story_id, words),
    ({ story, chat_messages_text }) => story?.story_id === story_id && chat_messages_text?.trim() === words.trim(),
  );
