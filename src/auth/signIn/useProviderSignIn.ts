import { useState } from 'react';
import { isUnanswered } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import { showNoConnection } from '@/core/ui/showFailure';
import { socialLogin } from '../api';
import type { Attempt } from '../useLatestRequest';
import { openProviderSignIn, type Provider } from './providers';
import { showLoginFailed, storeToken } from './storeToken';

/** Signs in with a provider. `returnedFrom`: the user is back from this provider's page and waits for the sign-in. */
export function useProviderSignIn(attempt: Attempt, user_ip: string) {
  const [returnedFrom, setReturnedFrom] = useState<Provider>();

  const signInWith = (provider: Provider) =>
    attempt(
      provider,
      async (signal) => {
        setReturnedFrom(undefined);
        const consent = await openProviderSignIn[provider]();
        if (signal.aborted) return;
        if (consent.type === 'success') {
          setReturnedFrom(provider);
          const identity = await consent.identify(signal);
          const send = () => socialLogin({ ...identity, user_ip }, signal);
          const { access_token } = await retry(send, { retryIf: isUnanswered, signal });
          await storeToken(access_token);
        }
        // iOS itself shows why a sign-in with Apple failed.
        else if (consent.type === 'failed' && provider !== 'apple') showNoConnection();
      },
      (failure) => (isUnanswered(failure) ? showNoConnection() : showLoginFailed()),
    );

  return { signInWith, returnedFrom };
}
