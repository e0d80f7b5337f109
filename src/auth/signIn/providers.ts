import { callOutside, type OutsideOptions } from '@/core/api/callOutside';
import { settings } from '@/platform/settings';
import {
  type AppleSignIn,
  type SignInCode,
  googleToken,
  type SignIn,
  signInWithApple,
  signInWithGoogle,
  signInWithMicrosoft,
} from '@/platform/signIn';

export type Provider = 'google' | 'apple' | 'microsoft';

/** Who somebody is at a provider. What that doesn't tell is left out; Apple tells null. */
export type Identity = {
  user_email?: string | null;
  user_oauth_provider: Provider;
  user_oauth_id: string;
  user_surname?: string | null;
  user_name?: string | null;
  prof_picture?: string | null;
};

type GooglePerson = { id: string; email?: string; given_name?: string; name?: string; picture?: string };
type MicrosoftPerson = { sub: string; email?: string; familyname?: string; givenname?: string; picture?: string };
type AppleCredential = Omit<Extract<AppleSignIn, { type: 'success' }>, 'type'>;

// Which name goes into which field differs between the providers; the accounts that exist were made so.

export const googleIdentity = ({ id, email, given_name, name, picture }: GooglePerson): Identity => ({
  user_email: email?.toLowerCase(),
  user_oauth_provider: 'google',
  user_oauth_id: id,
  user_surname: given_name,
  user_name: name,
  prof_picture: picture,
});

export const appleIdentity = ({ user, email, givenName, familyName }: AppleCredential): Identity => ({
  user_email: email,
  user_oauth_provider: 'apple',
  user_oauth_id: user,
  user_surname: givenName,
  user_name: familyName,
  prof_picture: null,
});

export const microsoftIdentity = ({ sub, email, familyname, givenname, picture }: MicrosoftPerson): Identity => ({
  user_email: email?.toLowerCase(),
  user_oauth_provider: 'microsoft',
  user_oauth_id: sub,
  user_surname: familyname,
  user_name: givenname,
  prof_picture: picture,
});

async function ask<Answer>(address: string, key: keyof Answer, request: OutsideOptions): Promise<Answer> {
  const answer = JSON.parse(await callOutside(address, { ...request, anonymous: true })) as Partial<Answer> | null;
  if (!answer?.[key]) throw new Error(`The provider answered without ${String(key)}.`);
  return answer as Answer;
}

const withBearer = (token: string, signal: AbortSignal) => ({ headers: { Authorization: `Bearer ${token}` }, signal });

/** The person has agreed; `identify` then asks the provider who it is. */
export type Consent = SignIn<{ identify: (signal: AbortSignal) => Promise<Identity> }>;

/** The token for the code that the provider's page has given. */
async function tokenFor(
  { code, codeVerifier, redirectUri }: SignInCode,
  client_id: string,
  address: string,
  signal: AbortSignal,
) {
  const form = {
    grant_type: 'authorization_code',
    client_id,
    redirect_uri: redirectUri,
    code,
    code_verifier: codeVerifier,
  };
  const { access_token } = await ask<{ access_token: string }>(address, 'access_token', {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: new URLSearchParams(form).toString(),
    signal,
  });
  return access_token;
}

async function askGoogle(): Promise<Consent> {
  const answer = await signInWithGoogle();
  if (answer.type !== 'success') return answer;
  const address = `${settings.outside.google}/userinfo/v2/me`;
  return {
    type: 'success',
    async identify(signal) {
      const token = await tokenFor(answer, settings.GOOGLE_CLIENT_ID, googleToken, signal);
      return googleIdentity(await ask<GooglePerson>(address, 'id', withBearer(token, signal)));
    },
  };
}

async function askApple(): Promise<Consent> {
  const answer = await signInWithApple();
  return answer.type === 'success' ? { type: 'success', identify: async () => appleIdentity(answer) } : answer;
}

async function askMicrosoft(): Promise<Consent> {
  const answer = await signInWithMicrosoft();
  if (answer.type !== 'success') return answer;
  const exchange = `${settings.outside.microsoft}/consumers/oauth2/v2.0/token`;
  const address = `${settings.outside.microsoftGraph}/oidc/userinfo`;
  return {
    type: 'success',
    async identify(signal) {
      const token = await tokenFor(answer, settings.MICROSOFT_CLIENT_ID, exchange, signal);
      return microsoftIdentity(await ask<MicrosoftPerson>(address, 'sub', withBearer(token, signal)));
    },
  };
}

/** Opens the provider's own page. */
export const openProviderSignIn: Record<Provider, () => Promise<Consent>> = {
  google: askGoogle,
  apple: askApple,
  microsoft: askMicrosoft,
};
