import type { OwnerSession, PageEntry } from '@/core/records/pages';
import { keptAccounts } from '@/core/session/keptAccounts';
import { secrets } from '@/core/session/secrets';
import { session } from '@/core/session/session';
import { signInAsPage, switchAccount } from '@/core/session/sessionLife';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';

/** The new token could not be stored, and nobody is signed in. */
const showFailed = () => showAlert(text('login:loginFailed'), text('opinion:anErrorHasOccurredTryAgain'));

export const switchToKept = (user_id: number) => switchAccount(() => keptAccounts.token(user_id)).catch(showFailed);

export const switchToOwner = (owner: OwnerSession) => switchAccount(async () => owner.access_token).catch(showFailed);

export const switchToPage = ({ page, access_token = '' }: PageEntry) =>
  signInAsPage({ ...session.state(), page_id: page.user_id }, access_token).catch(showFailed);

/** The person who signed in as this page, and as no other. */
export async function ownerOf(page_id: number): Promise<OwnerSession | null> {
  const owner = await secrets.owner.get().catch(() => null);
  return owner?.page_id === page_id ? owner : null;
}
