import { logBug } from '@/async/logBug';
import { isGoneOrForbidden } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import { fullName, type Person } from '@/core/people/person';
import { refreshUser } from '@/core/session/refreshUser';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { changeBuddy, showExistingRequestFailure } from '../relations';
import type { UserWithRelations } from '../relationState';

function offerRetry(user: Person, onPress: () => void) {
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

/** Accepts or refuses a request. */
export async function answerBuddyRequest(user: Person & UserWithRelations, reply: 'accept' | 'refuse') {
  let hasFailed = false;
  const onFailure = (failure: unknown) => {
    hasFailed = true;
    if (reply === 'accept' && !isGoneOrForbidden(failure))
      offerRetry(user, () => void answerBuddyRequest(user, 'accept'));
    else showExistingRequestFailure(failure);
  };
  await changeBuddy(user, reply === 'accept' ? 'buddies' : 'none', { onFailure });
  if (!hasFailed) await retry(refreshUser).catch(logBug);
}
