import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { isUnauthorized } from '@/core/api/ApiFailure';
import { fullName } from '@/core/people/person';
import type { AccountEntry, OwnerSession, PageEntry } from '@/core/records/pages';
import type { User } from '@/core/records/profile';
import { keptAccounts } from '@/core/session/keptAccounts';
import { secrets } from '@/core/session/secrets';
import { session } from '@/core/session/session';
import { switchAccount } from '@/core/session/sessionLife';
import { showDefaultFailure } from '@/core/ui/showFailure';
import { inLanguage, text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { checkToken } from '../api';
import { reloadMyPages } from './myPagesList';
import { unsentWarning } from './unsentWarning';

function showEnded({ user }: { user: User }, wayOut: string) {
  const name = fullName(user);
  showAlert(inLanguage(`La session de ${name} a pris fin`, `The session of ${name} has ended`), wayOut);
}

const trial = createStore<{ callOff?: () => void }>(() => ({}));

/** While the back end is asked about the other account's token: calls that off. */
export const useCancelSwitch = () => useStore(trial, ({ callOff }) => callOff);

type Way = {
  readToken: () => Promise<string | null>;
  /** Who signs in as a page. */
  owner?: OwnerSession;
  onEnded: () => void;
};

/** With a token that has ended the user would lose this account and not reach the other: so it is tried first. */
async function enter({ readToken, owner, onEnded }: Way) {
  if (trial.getState().callOff) return;
  const own = new AbortController();
  trial.setState({ callOff: () => own.abort() });
  try {
    const token = await readToken();
    if (!token) return onEnded();
    await checkToken(token, own.signal);
    void switchAccount(token, owner);
  } catch (failure) {
    if (isUnauthorized(failure)) onEnded();
    else showDefaultFailure(failure);
  } finally {
    trial.setState({ callOff: undefined });
  }
}

function leaveBy(way: Way) {
  const loss = unsentWarning();
  if (!loss) return void enter(way);
  showAlert('', loss, {
    buttons: [
      { text: text('profilParam:cancel'), style: 'cancel' },
      { text: text('opinionScreen:continue'), onPress: () => void enter(way) },
    ],
  });
}

export const switchToKept = (entry: AccountEntry) =>
  leaveBy({
    readToken: () => keptAccounts.getAccountToken(entry.user.user_id),
    onEnded() {
      void keptAccounts.remove(entry);
      showEnded(entry, inLanguage('Ajoutez ce compte de nouveau.', 'Add this account again.'));
    },
  });

export const switchToOwner = (owner: OwnerSession) =>
  leaveBy({
    readToken: async () => owner.access_token,
    onEnded: () =>
      showEnded(
        owner,
        inLanguage('Déconnectez-vous, puis connectez-vous de nouveau.', 'Sign out, then sign in again.'),
      ),
  });

export function switchToPage({ page, access_token }: PageEntry) {
  if (!access_token) return; // it comes with the list
  leaveBy({
    readToken: async () => access_token,
    owner: { ...session.state(), page_id: page.user_id },
    onEnded() {
      void reloadMyPages();
      showDefaultFailure(null);
    },
  });
}

/** The person who signed in as this page, and as no other. */
export async function getOwner(page_id: number): Promise<OwnerSession | null> {
  const owner = await secrets.owner.get().catch(() => null);
  return owner?.page_id === page_id ? owner : null;
}
