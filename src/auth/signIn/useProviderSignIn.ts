import { isUnanswered } from '@/core/api/ApiFailure';
import { retry } from '@/core/api/retry';
import { showNoConnection } from '@/core/ui/showFailure';
import { socialLogin } from '../api';
import type { Attempt } from '../useAttempt';
import { askProvider, type Identity, type Provider } from './providers';
import { showLoginFailed, storeToken } from './storeToken';

/** Signs in with a provider. The attempt is named `provider` once the person is back from the provider's own page. */
export function useProviderSignIn(attempt: Attempt, user_ip: string) {
  const enter = (identify: (signal: AbortSignal) => Promise<Identity>) =>
    attempt(
      'provider',
      async (signal) => {
        const identity = await identify(signal);
        const send = () => socialLogin({ ...identity, user_ip }, signal);
        const { access_token } = await retry(send, { unless: (failure) => !isUnanswered(failure), signal });
        await storeToken(access_token);
      },
      (failure) => (isUnanswered(failure) ? showNoConnection() : showLoginFailed()),
    );

  return (provider: Provider) =>
    attempt(
      provider,
      async (signal) => {
        const consent = await askProvider[provider]();
        if (signal.aborted) return;
        if (consent.type === 'success') await enter(consent.identify);
        // An iPhone says by itself why it can't sign in with Apple.
        else if (consent.type === 'failed' && provider !== 'apple') showNoConnection();
      },
      showNoConnection,
    );
}
