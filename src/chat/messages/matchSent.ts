import { toTimestamp } from '@/core/format/dates';
import type { ChatViewMessage } from '@/core/records/chat';
import { storage } from '@/core/storage/storage';
import { normalizeText } from '@/core/text/normalizeText';
import { type OutgoingMessage, merged, type Thread, without } from './Thread';

/** Requests carry no id by which the back end's message could be told from another of the same words and kinds. */
export const contentKey = (message: ChatViewMessage) =>
  `${message.attachments.map(({ attach_type }) => attach_type).join()} ${normalizeText(message.text)}`;

const MOST_APART_MS = 3_600_000;
const MINUTE_MS = 60_000;

/** An answer to what has just been sent tells how far the phone's clock is off. */
export function noteClock({ createdAt }: ChatViewMessage) {
  const written = toTimestamp(createdAt);
  const gap = written - Date.now();
  if (written && Math.abs(gap - (storage.clockGap.get() ?? 0)) > MINUTE_MS) storage.clockGap.set(gap);
}

/**
 * An own message that comes at quite another time was sent from another phone. The back end's clock is asked only of
 * what left long ago; the phone's may have been set right since.
 */
function isOfThen({ createdAt }: ChatViewMessage, at: number) {
  const written = toTimestamp(createdAt);
  const instants = [Date.now(), written, written - (storage.clockGap.get() ?? 0)];
  return instants.some((instant) => Math.abs(instant - at) < MOST_APART_MS);
}

/** Whether the back end's message is what has become of the copy. What looks alike leaves in turn: it is no other. */
export const isSameMessage = (
  message: ChatViewMessage,
  { user, delivery: { baseline, at }, ...copy }: OutgoingMessage,
) =>
  baseline !== undefined &&
  message._id > baseline &&
  message.user._id === user._id &&
  !message.forwarded &&
  !message.story?.story_id &&
  contentKey(message) === contentKey({ user, ...copy }) &&
  (at === undefined || isOfThen(message, at));

/** The back end's message takes the place of the copy. */
export function accept(thread: Thread, id: number, message: ChatViewMessage) {
  const copy = thread.outgoing(id);
  if (!copy) return;
  thread.serverIds.set(id, message._id);
  thread.localIds.set(message._id, id);
  thread.keep((stored) => merged([message], stored), { orBegin: true });

  function afterwards(other: OutgoingMessage): OutgoingMessage {
    const isReply = other.message_parent_id === id;
    const isTwin = other.delivery.baseline !== undefined && contentKey(other) === contentKey(copy!);
    return {
      ...other,
      message_parent_id: isReply ? message._id : other.message_parent_id,
      // This message is not what has become of its twin.
      delivery: isTwin ? { ...other.delivery, baseline: message._id } : other.delivery,
    };
  }
  // Its bubble keeps the phone's files, and so loads nothing again.
  const { createdAt, attachments } = copy;
  thread.setPending((pending) => without(id, pending).map(afterwards), {
    sent: merged([{ ...message, createdAt, attachments }], thread.state.sent),
    isOffline: false,
  });
}
