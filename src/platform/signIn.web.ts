import { settings } from './settings';
import type { AppleSignIn, SignIn, SignInCode } from './signIn';
import { openDialog } from './web/browserDialogs';
import { createDomElement } from './web/createDomElement';

export type { AppleSignIn, SignIn, SignInCode } from './signIn';

// The providers redirect to an app, not to a web page. So a dialog replaces their pages here. The local services accept
// any token or code, and use it as the user's name.

export function completePendingSignIn(): void {}

export const googleTokenEndpoint = `${settings.outside.google}/token`;

export const signInWithGoogle = () => askForCode('Google');

export const signInWithMicrosoft = () => askForCode('Microsoft');

async function askForCode(provider: string): Promise<SignIn<SignInCode>> {
  const name = await askForName(provider);
  if (name === null) return { type: 'cancel' };
  return { type: 'success', code: name, codeVerifier: 'browser', redirectUri: window.location.origin };
}

export async function isAppleOffered(): Promise<boolean> {
  return true;
}

export async function signInWithApple(): Promise<AppleSignIn> {
  const name = await askForName('Apple');
  if (name === null) return { type: 'cancel' };
  return {
    type: 'success',
    user: `apple-${name}`,
    email: name.includes('@') ? name : `${name}@vokari.example`,
    givenName: null,
    familyName: null,
  };
}

/** Asks for the username of an account, or any name for a new user. Null if cancelled. */
function askForName(provider: string): Promise<string | null> {
  return new Promise((resolve) => {
    const name = createDomElement('input', {
      name: 'account',
      autocomplete: 'off',
      autocapitalize: 'off',
      spellcheck: false,
    });
    openDialog({
      title: provider,
      content: createDomElement('label', {}, 'Account', name),
      closable: true,
      onDismiss: () => resolve(null),
      buttons: [
        { text: 'Cancel', onPress: () => resolve(null) },
        { text: 'Sign in', look: 'main', onPress: () => resolve(name.value.trim() || 'newcomer') },
      ],
    });
  });
}
