import dayjs from 'dayjs';
import { instantOf } from '@/core/format/dates';
import type { ChatViewMessage } from '@/core/records/chat';
import type { MediaFile } from '@/platform/mediaFile';
import type { Copy, Thread } from './Thread';

/** What a composer hands over. */
export type Draft = { text: string | null; files: MediaFile[]; replyTo: ChatViewMessage | null };

/** A copy's id is the time in milliseconds, far beyond any of the back end. */
export const isLocalId = (id: number) => id > 1e12;

let lastId = 0;

export function localCopy(thread: Thread, { text, files, replyTo }: Draft): Copy {
  const now = Date.now();
  const _id = (lastId = Math.max(now, lastId + 1));
  const createdAt = dayjs(now).format('YYYY-MM-DDTHH:mm:ss.SSSZ');
  const parentId = replyTo && (thread.serverIds.get(replyTo._id) ?? replyTo._id);
  return {
    _id,
    text,
    createdAt,
    user: { _id: thread.me },
    status: 'pending',
    message_parent_id: parentId,
    message_parent: replyTo && {
      chat_messages_id: parentId!,
      message_parent_id: parentId,
      sender_id: thread.me,
      receiver_id: thread.partnerId,
      chat_messages_text: replyTo.text ?? 'null',
      chat_messages_status: 'yes',
      chat_messages_datetime: createdAt,
      attachments: replyTo.attachments,
      message_parent: null,
      forwarded: 0,
      forwarded_message: null,
      story: null,
    },
    attachments: files.map((file) => ({
      attach_id: _id,
      attach_model_id: _id,
      attach_model_type: 'App\\Models\\ChatMessage',
      attach_index: null,
      attach_file_name: file.name,
      attach_filename: null,
      attach_url: file.uri,
      attach_type: file.kind,
      attach_mime_type: file.mimeType,
      attach_extension: file.extension,
      attach_size: file.bytes ?? null,
      attach_width: file.width ?? null,
      attach_height: file.height ?? null,
      attach_thumbnail: file.still ?? null,
      attach_duration: file.seconds ?? null,
      attach_created_at: createdAt,
      attach_updated_at: createdAt,
    })),
  };
}

/** How far the phone's clock may be ahead of the back end's. */
const CLOCKS_APART_MS = 60_000;
/** What comes later than this after a request was sent from elsewhere, however alike it looks. */
const LONGEST_WAY_MS = 600_000;

/** A form turns line breaks into those of the wire, and a back end may trim. */
const wordsOf = ({ text }: ChatViewMessage) => (text === 'null' ? '' : (text ?? '').replaceAll('\r', '').trim());
const kindsOf = ({ attachments }: ChatViewMessage) => attachments.map(({ attach_type }) => attach_type).join();

/** Requests carry no id: a message of the back end can only look like a copy. */
export const resembles = (message: ChatViewMessage, copy: Copy) =>
  message.user._id === copy.user._id &&
  !message.forwarded &&
  !message.story?.story_id &&
  wordsOf(message) === wordsOf(copy) &&
  kindsOf(message) === kindsOf(copy) &&
  instantOf(message.createdAt) > instantOf(copy.createdAt) - CLOCKS_APART_MS &&
  instantOf(message.createdAt) < instantOf(copy.postedAt) + LONGEST_WAY_MS;
