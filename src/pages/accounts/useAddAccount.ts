import { useState } from 'react';
import { askProvider, type Provider } from '@/auth/signIn/providers';
import { showLoginFailed } from '@/auth/signIn/storeToken';
import { useAttempt } from '@/auth/useAttempt';
import { useMove } from '@/core/navigation/move';
import { showNoConnection } from '@/core/ui/showFailure';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { addByPassword, addByProvider, type Credentials, type Fault, faultOf, type AddingOutcome } from './adding';

export function useAddAccount() {
  const { goBack } = useMove();
  const { running, attempt } = useAttempt();
  const [fault, setFault] = useState<Fault>();

  function tell(outcome: AddingOutcome, signal: AbortSignal) {
    if (signal.aborted) return;
    if (outcome === 'wrongCredentials') {
      setFault({ field: 'login', says: 'profilParam:incorrectEmailAddressOrPassword' });
    } else if (outcome === 'alreadyAdded') {
      showAlert(text('profilParam:accountAlreadyAdded'), text('profilParam:thisAccountHasAlreadyBeenAdded'));
    } else {
      showAlert(text('profilParam:accountAdded'), text('profilParam:theAccountWasSuccessfullyAdded'));
      goBack();
    }
  }

  function withPassword(credentials: Credentials) {
    const found = faultOf(credentials);
    setFault(found);
    if (found) return;
    void attempt('email', async (signal) => tell(await addByPassword(credentials, signal), signal), showLoginFailed);
  }

  function withProvider(provider: Provider) {
    setFault(undefined);
    void attempt(
      provider,
      async (signal) => {
        const consent = await askProvider[provider]();
        if (signal.aborted) return;
        if (consent.type === 'success') tell(await addByProvider(await consent.identify(signal), signal), signal);
        // An iPhone says by itself why it can't sign in with Apple.
        else if (consent.type === 'failed' && provider !== 'apple') showNoConnection();
      },
      showLoginFailed,
    );
  }

  return { running, fault, withPassword, withProvider };
}
