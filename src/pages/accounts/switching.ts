import type { OwnerSession, PageEntry } from '@/core/records/pages';
import { keptAccounts } from '@/core/session/keptAccounts';
import { secrets } from '@/core/session/secrets';
import { session } from '@/core/session/session';
import { signInAsPage, switchAccount } from '@/core/session/sessionLife';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { unsent } from './unsent';

/** The new token could not be stored, and nobody is signed in. */
const showFailed = () => showAlert(text('login:loginFailed'), text('opinion:anErrorHasOccurredTryAgain'));

function leaveBy(change: () => Promise<void>) {
  const go = () => void change().catch(showFailed);
  const loss = unsent();
  if (!loss) return go();
  showAlert('', loss, {
    buttons: [
      { text: text('profilParam:cancel'), style: 'cancel' },
      { text: text('opinionScreen:continue'), onPress: go },
    ],
  });
}

export const switchToKept = (user_id: number) =>
  leaveBy(() => switchAccount(() => keptAccounts.getAccountToken(user_id)));

export const switchToOwner = (owner: OwnerSession) => leaveBy(() => switchAccount(async () => owner.access_token));

export const switchToPage = ({ page, access_token = '' }: PageEntry) =>
  leaveBy(() => signInAsPage({ ...session.state(), page_id: page.user_id }, access_token));

/** The person who signed in as this page, and as no other. */
export async function getOwner(page_id: number): Promise<OwnerSession | null> {
  const owner = await secrets.owner.get().catch(() => null);
  return owner?.page_id === page_id ? owner : null;
}
