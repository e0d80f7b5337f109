import { useState } from 'react';
import { isOutcomeUnknown } from '@/core/api/ApiFailure';
import { fullName } from '@/core/people/person';
import type { OpinionRecord } from '@/core/records/opinions';
import type { MentionBuddy } from '@/core/records/profile';
import { session } from '@/core/session/session';
import { outcomeUnknownFor } from '@/core/ui/showFailure';
import { useIsMounted } from '@/core/ui/useIsMounted';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { sendToBuddy } from './sendToBuddy';

/**
 * The selected buddies, and the function that sends them the opinion. The dialog closes as soon as one of them has
 * received it, and the others follow in the background.
 */
export function useBuddySelection(opinion: OpinionRecord, closeDialog: () => void) {
  const [selection, setSelection] = useState<MentionBuddy[]>([]);
  const [isSending, setSending] = useState(false);
  const isDialogOpen = useIsMounted();

  const isSelected = (buddy: MentionBuddy) => selection.some(({ id }) => id === buddy.id);
  const toggle = (buddy: MentionBuddy) =>
    setSelection(isSelected(buddy) ? selection.filter(({ id }) => id !== buddy.id) : [...selection, buddy]);

  async function handleShare() {
    if (selection.length === 0) return;
    const sessionSignal = session.signal();
    setSending(true);
    const results = await Promise.allSettled(
      selection.map(async ({ id }) => {
        await sendToBuddy(opinion, id);
        if (isDialogOpen.current) closeDialog();
      }),
    );
    setSending(false);
    const failed = selection.filter((_, index) => results[index]?.status === 'rejected');
    const hasUnknownOutcome = results.some((result) => result.status === 'rejected' && isOutcomeUnknown(result.reason));
    if (failed.length > 0 && !sessionSignal.aborted) showNotSent(failed, hasUnknownOutcome);
  }

  return { count: selection.length, isSelected, toggle, isSending, handleShare };
}

/** One text for all failed buddies. If the outcome is unknown for any of them, it asks the user to check first. */
function showNotSent(buddies: MentionBuddy[], hasUnknownOutcome: boolean) {
  const names = buddies.map(fullName).join(', ');
  const failed = inLanguage(
    `L'opinion n'a pas pu être envoyée à ${names}.`,
    `The opinion could not be sent to ${names}.`,
  );
  showAlert(text('opinion:sorry'), hasUnknownOutcome ? outcomeUnknownFor(names) : failed);
}
