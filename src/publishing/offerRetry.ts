import type { Unsent } from '@/core/records/publishing';
import { session } from '@/core/session/session';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { forgetUnsent, renewed } from './outbox';

/** Its files, a poll or a recording lie nowhere else: it stays stored until the user has answered. */
export function offerRetry<What extends object>(
  message: string,
  item: Unsent<What>,
  send: (item: Unsent<What>) => unknown,
) {
  const ofSession = session.signal();
  const answer = (act: () => unknown) => () => void (ofSession.aborted || act());
  showAlert(text('opinion:sorry'), message, {
    buttons: [
      { text: text('opinionScreen:cancel'), style: 'cancel', onPress: answer(() => forgetUnsent(item)) },
      { text: inLanguage('Réessayez', 'Try again'), onPress: answer(() => send(renewed(item))) },
    ],
  });
}
