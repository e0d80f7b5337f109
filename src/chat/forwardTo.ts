import { lines } from '@/async/inTurn';
import { call } from '@/core/api/call';
import { once } from '@/core/api/once';
import { fullName } from '@/core/people/person';
import type { MentionBuddy } from '@/core/records/profile';
import { inLanguage } from '@/i18n/i18n';
import { findAfter, newestId } from './messages/search';

export const receiverId = (buddy: MentionBuddy) => buddy.user_id ?? buddy.id;

/** What is forwarded to one buddy can't be told apart: it leaves in turn. */
const inTurn = lines();

function forward(receiver_id: number, message_ids: number[]) {
  let before: number | undefined;
  async function send() {
    before = await newestId(receiver_id);
    await call('api/forwardMessages', { method: 'POST', body: { receiver_id, message_ids } });
    return true;
  }
  const find = async () =>
    before !== undefined &&
    !!(await findAfter(before, receiver_id, ({ forwarded, sender_id }) => !!forwarded && sender_id !== receiver_id));
  return inTurn(receiver_id, () => once(send, find));
}

/** Forwards to all side by side, and gives those who have surely not got the messages. */
export async function forwardTo(receivers: MentionBuddy[], message_ids: number[]): Promise<MentionBuddy[]> {
  const ends = await Promise.allSettled(receivers.map((buddy) => forward(receiverId(buddy), message_ids)));
  return receivers.filter((_, place) => ends[place]!.status === 'rejected');
}

export function notForwardedText(missed: MentionBuddy[]) {
  const names = missed.map(fullName).join(', ');
  return inLanguage(`Le transfert à ${names} a échoué.`, `Forwarding to ${names} has failed.`);
}
