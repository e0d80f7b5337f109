import dayjs from 'dayjs';
import { instantOf } from '@/core/format/dates';
import type { ChatViewMessage } from '@/core/records/chat';
import { type MediaFile, mediaFile } from '@/platform/mediaFile';
import { type Copy, isPosted, type Thread } from './Thread';

/** What a composer hands over. */
export type MessageDraft = { text: string | null; files: MediaFile[]; replyTo: ChatViewMessage | null };

/** A copy's id is the time in milliseconds, far beyond any of the back end. */
export const isLocalId = (id: number) => id > 1e12;

let lastId = 0;

export function localCopy(thread: Thread, { text, files, replyTo }: MessageDraft): Copy {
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
    delivery: { state: 'waiting' },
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

/** Puts the files where `look` finds them. Tells whether none is missing. */
export async function moveFiles(thread: Thread, copy: Copy, look: (file: MediaFile) => Promise<MediaFile | null>) {
  if (copy.attachments.length === 0) return true;
  const found = await Promise.all(
    copy.attachments.map(({ attach_url, attach_file_name: name, attach_thumbnail: still }) =>
      look({ ...mediaFile(attach_url, { name }), still: still ?? undefined }),
    ),
  );
  const attachments = copy.attachments.map((file, place) => ({
    ...file,
    attach_url: found[place]?.uri ?? file.attach_url,
    attach_thumbnail: found[place]?.still ?? null,
  }));
  thread.changeCopy(copy._id, { attachments });
  return !found.includes(null);
}

/** A form turns line breaks into those of the wire, and a back end may trim. */
const wordsOf = ({ text }: ChatViewMessage) => (text === 'null' ? '' : (text ?? '').replaceAll('\r', '').trim());
const kindsOf = ({ attachments }: ChatViewMessage) => attachments.map(({ attach_type }) => attach_type).join();

/** Requests carry no id by which the back end's message could be told from another of the same words or kind. */
export const looksLike = (message: ChatViewMessage, copy: ChatViewMessage) =>
  wordsOf(message) === wordsOf(copy) && kindsOf(message) === kindsOf(copy);

const MOST_APART_MS = 3_600_000;

/**
 * An own message that comes at quite another time was sent from another phone. The back end's clock is asked only of
 * what left long ago: a phone's may be an hour off.
 */
const isOfThen = ({ createdAt }: ChatViewMessage, at: number) =>
  [Date.now(), instantOf(createdAt)].some((instant) => Math.abs(instant - at) < MOST_APART_MS);

/** Whether the back end's message is what has become of the copy. What looks alike leaves in turn: it is no other. */
export const isArrival = (message: ChatViewMessage, copy: Copy) =>
  isPosted(copy) &&
  message._id > copy.delivery.after &&
  message.user._id === copy.user._id &&
  !message.forwarded &&
  !message.story?.story_id &&
  looksLike(message, copy) &&
  isOfThen(message, copy.delivery.at);
