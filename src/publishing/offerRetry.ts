import { isNotFound, isOutcomeUnknown } from '@/core/api/ApiFailure';
import { TooLarge } from '@/core/media/compressMedia';
import type { Unsent } from '@/core/records/publishing';
import { session } from '@/core/session/session';
import { outcomeUnknownText } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { dismiss, isStored, reactivated } from './unsent';

type Offer<What extends object> = {
  failure: unknown;
  message: string;
  send: (item: Unsent<What>) => unknown;
  /** Tells that there is no such place any more: no further try can mend that. */
  tellGone?: () => void;
  /** = it is dismissed */
  onCancel?: () => void;
};

/** Its files, a poll or a recording lie nowhere else: it stays stored until the user has answered. */
export function offerRetry<What extends object>(
  item: Unsent<What>,
  { failure, message, send, tellGone, onCancel = () => dismiss(item, send) }: Offer<What>,
) {
  // The next edit of its opinion begins with it.
  if (failure instanceof TooLarge && !failure.mayShrink) return void (item.kind === 'edit' || onCancel());
  if (tellGone && isNotFound(failure)) {
    onCancel();
    return tellGone();
  }
  const ofSession = session.signal();
  const answer = (act: () => unknown) => () => void (ofSession.aborted || act());
  showAlert(text('opinion:sorry'), isOutcomeUnknown(failure) ? outcomeUnknownText() : message, {
    buttons: [
      { text: text('opinionScreen:cancel'), style: 'cancel', onPress: answer(onCancel) },
      { text: inLanguage('Réessayez', 'Try again'), onPress: answer(() => isStored(item) && send(reactivated(item))) },
    ],
  });
}
