import { settings } from './settings';
import type { AppleSignIn, SignInCode, SignIn } from './signIn';
import { make, openDialog } from './web/page';

export type { AppleSignIn, SignInCode as Code, SignIn } from './signIn';

// The providers' own pages lead back to a program, not to a page: a dialog stands in for them. The local services take
// any token and any code, and know the person by it.

export function completePendingSignIn(): void {}

export const googleToken = `${settings.outside.google}/token`;

export const signInWithGoogle = () => askForCode('Google');

export const signInWithMicrosoft = () => askForCode('Microsoft');

async function askForCode(provider: string): Promise<SignIn<SignInCode>> {
  const person = await askWho(provider);
  if (person === null) return { type: 'cancel' };
  return { type: 'success', code: person, codeVerifier: 'browser', redirectUri: window.location.origin };
}

export async function isAppleOffered(): Promise<boolean> {
  return true;
}

export async function signInWithApple(): Promise<AppleSignIn> {
  const person = await askWho('Apple');
  if (person === null) return { type: 'cancel' };
  return {
    type: 'success',
    user: `apple-${person}`,
    email: person.includes('@') ? person : `${person}@vokari.example`,
    givenName: null,
    familyName: null,
  };
}

/** The username of an account, or any name for somebody new. Null: cancelled. */
function askWho(provider: string): Promise<string | null> {
  return new Promise((resolve) => {
    const name = make('input', { name: 'account', autocomplete: 'off', autocapitalize: 'off', spellcheck: false });
    openDialog({
      title: provider,
      content: make('label', {}, 'Account', name),
      closable: true,
      onDismiss: () => resolve(null),
      buttons: [
        { text: 'Cancel', onPress: () => resolve(null) },
        { text: 'Sign in', look: 'main', onPress: () => resolve(name.value.trim() || 'newcomer') },
      ],
    });
  });
}
