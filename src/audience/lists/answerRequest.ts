import { ApiFailure, isRefused } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import { fullName, type Person } from '@/core/people/person';
import { refreshUser } from '@/core/session/refreshUser';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { changeBuddy } from '../relations';
import type { Related } from '../relationState';

const DOUBLE_TAP_MS = 400;
let answeredAt = -DOUBLE_TAP_MS;

function offerAgain(user: Person, onPress: () => void) {
  const name = fullName(user);
  showAlert(
    inLanguage('Demande de pote non aprouvé', 'Buddy request not approved'),
    inLanguage(
      `Demande de pote de ${name} non approuvé, veuillez réessayer.`,
      `${name} buddy request not approved, please try again.`,
    ),
    {
      buttons: [
        { text: text('buddy:cancel'), style: 'cancel' },
        { text: text('buddy:tryAgain'), onPress },
      ],
    },
  );
}

async function send(user: Person & Related, isAccepted: boolean, setHidden: (isHidden: boolean) => void) {
  let hasFailed = false;
  setHidden(true);
  await changeBuddy(user, isAccepted ? 'buddies' : 'none', (failure) => {
    hasFailed = true;
    setHidden(false);
    const isOver = isRefused(failure) || (failure instanceof ApiFailure && failure.kind === 'aborted');
    if (isAccepted && !isOver) offerAgain(user, () => void send(user, true, setHidden));
  });
  if (!hasFailed) await retry(refreshUser).catch(() => {});
}

/** The row goes at once, and comes back when nothing came of it. */
export function answerRequest(user: Person & Related, isAccepted: boolean, setHidden: (isHidden: boolean) => void) {
  // The next row moves under the finger: a double tap must not answer that one too.
  if (performance.now() - answeredAt < DOUBLE_TAP_MS) return;
  answeredAt = performance.now();
  void send(user, isAccepted, setHidden);
}
