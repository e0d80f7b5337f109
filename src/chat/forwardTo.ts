import { isUnanswered } from '@/core/api/ApiFailure';
import { call } from '@/core/api/call';
import { fullName } from '@/core/people/person';
import type { MentionBuddy } from '@/core/records/profile';
import { inLanguage } from '@/i18n/i18n';

export const receiverId = (buddy: MentionBuddy) => buddy.user_id ?? buddy.id;

type Missed = { receiver: MentionBuddy; mayHaveArrived: boolean };

/** Forwards to all side by side, and tells for whom it has failed. */
export async function forwardTo(receivers: MentionBuddy[], message_ids: number[]): Promise<Missed[]> {
  const ends = receivers.map((receiver) =>
    call('api/forwardMessages', { method: 'POST', body: { receiver_id: receiverId(receiver), message_ids } }).then(
      () => [],
      (failure: unknown) => [{ receiver, mayHaveArrived: isUnanswered(failure) }],
    ),
  );
  return (await Promise.all(ends)).flat();
}

/** Without an answer nobody knows: the user should look before forwarding again. */
export function notForwardedText(missed: Missed[]) {
  const names = missed.map(({ receiver }) => fullName(receiver)).join(', ');
  return missed.some(({ mayHaveArrived }) => mayHaveArrived)
    ? inLanguage(`Le transfert à ${names} n'a pas été confirmé.`, `Forwarding to ${names} has not been confirmed.`)
    : inLanguage(`Le transfert à ${names} a échoué.`, `Forwarding to ${names} has failed.`);
}
