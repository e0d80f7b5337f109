import { openProviderSignIn, type Provider } from '@/auth/signIn/providers';
import { showLoginFailed } from '@/auth/signIn/storeToken';
import { useLatestRequest } from '@/auth/useLatestRequest';
import { useForm } from '@/core/form/useForm';
import { useAppNavigation } from '@/core/navigation/useAppNavigation';
import { useSubmitTyped } from '@/core/ui/keyboard';
import { showNoConnection } from '@/core/ui/showFailure';
import { text } from '@/i18n/i18n';
import { showAlert } from '@/platform/dialogs';
import { addByPassword, addByProvider, type AddingOutcome, credentialRules, type Credentials } from './adding';

export function useAddAccount() {
  const { goBack } = useAppNavigation();
  const { running, notice, setNotice, attempt } = useLatestRequest();
  const form = useForm<Credentials>({ user_email: '', user_password: '' }, () => credentialRules, {
    errorDisplay: 'firstOnSubmit',
  });

  function showOutcome(outcome: AddingOutcome, signal: AbortSignal) {
    if (signal.aborted) return;
    if (outcome === 'wrongCredentials') {
      setNotice('profilParam:incorrectEmailAddressOrPassword');
    } else if (outcome === 'alreadyAdded') {
      showAlert(text('profilParam:accountAlreadyAdded'), text('profilParam:thisAccountHasAlreadyBeenAdded'));
    } else {
      showAlert(text('profilParam:accountAdded'), text('profilParam:theAccountWasSuccessfullyAdded'));
      goBack();
    }
  }

  const addWithPassword = useSubmitTyped(() => {
    if (!form.validate()) return;
    const add = async (signal: AbortSignal) => showOutcome(await addByPassword(form.values(), signal), signal);
    void attempt('email', add, showLoginFailed);
  });

  function addWithProvider(provider: Provider) {
    void attempt(
      provider,
      async (signal) => {
        const consent = await openProviderSignIn[provider]();
        if (signal.aborted) return;
        if (consent.type === 'success') {
          const identity = await consent.identify(signal);
          showOutcome(await addByProvider(identity, signal), signal);
        }
        // iOS itself shows why a sign-in with Apple failed.
        else if (consent.type === 'failed' && provider !== 'apple') showNoConnection();
      },
      showLoginFailed,
    );
  }

  return { form, running, notice, addWithPassword, addWithProvider };
}
