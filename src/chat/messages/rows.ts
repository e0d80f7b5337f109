import { toTimestamp } from '@/core/format/dates';
import type { ChatViewMessage } from '@/core/records/chat';
import type { Thread, ThreadState } from './Thread';

export type Row = {
  /** Stays when a copy is accepted, so that its bubble does. */
  key: string;
  message: ChatViewMessage;
  beginsDay: boolean;
};

type Lists = Pick<ThreadState, 'pending' | 'sent' | 'deleting'>;

/** What a thread shows, newest first. What has not arrived stays at the bottom, in sight. */
export const shownMessages = ({ pending, sent, deleting }: Lists): ChatViewMessage[] => [
  ...pending.filter(({ delivery }) => delivery.state !== 'cancelling'),
  ...sent.filter(({ _id }) => !deleting.includes(_id)),
];

const days = new WeakMap<ChatViewMessage, number>();

function dayOf(message: ChatViewMessage) {
  if (!days.has(message)) days.set(message, new Date(toTimestamp(message.createdAt)).setHours(0, 0, 0, 0));
  return days.get(message)!;
}

export function threadRows(thread: Thread, lists: Lists): Row[] {
  let latestDay = 0; // a copy may have waited since an earlier day than that of the message above it
  return shownMessages(lists)
    .reverse()
    .map((message) => {
      const beginsDay = dayOf(message) > latestDay;
      if (beginsDay) latestDay = dayOf(message);
      return { key: String(thread.localIds.get(message._id) ?? message._id), message, beginsDay };
    })
    .reverse();
}
