import { callOutside, type OutsideOptions } from '@/core/api/callOutside';
import { settings } from '@/platform/settings';
import {
  type AppleSignIn,
  googleTokenEndpoint,
  type SignIn,
  type SignInCode,
  signInWithApple,
  signInWithGoogle,
  signInWithMicrosoft,
} from '@/platform/signIn';

export type Provider = 'google' | 'apple' | 'microsoft';

/** A user's identity at a provider. Missing values are left out, but Apple sends null. */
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

// The providers' values go into different fields, since existing accounts were created this way: `user_name` is the full
// name for Google, the family name for Apple and the given name for Microsoft. Only Apple's addresses keep capitals.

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

async function fetchJson<Answer>(address: string, required: keyof Answer, request: OutsideOptions): Promise<Answer> {
  const answer = JSON.parse(await callOutside(address, { ...request, anonymous: true })) as Partial<Answer> | null;
  if (!answer?.[required]) throw new Error(`The provider answered without ${String(required)}.`);
  return answer as Answer;
}

const withBearer = (token: string, signal: AbortSignal) => ({ headers: { Authorization: `Bearer ${token}` }, signal });

/** The user has agreed on the provider's page. `identify` then loads the user's identity from the provider. */
export type ProviderConsent = SignIn<{ identify: (signal: AbortSignal) => Promise<Identity> }>;

/** Exchanges the code from the provider's page for an access token. */
async function fetchAccessToken(
  { code, codeVerifier, redirectUri }: SignInCode,
  client_id: string,
  tokenEndpoint: string,
  signal: AbortSignal,
) {
  const form = {
    grant_type: 'authorization_code',
    client_id,
    redirect_uri: redirectUri,
    code,
    code_verifier: codeVerifier,
  };
  const { access_token } = await fetchJson<{ access_token: string }>(tokenEndpoint, 'access_token', {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: new URLSearchParams(form).toString(),
    signal,
  });
  return access_token;
}

async function openGoogle(): Promise<ProviderConsent> {
  const answer = await signInWithGoogle();
  if (answer.type !== 'success') return answer;
  const address = `${settings.outside.google}/userinfo/v2/me`;
  return {
    type: 'success',
    async identify(signal) {
      const token = await fetchAccessToken(answer, settings.GOOGLE_CLIENT_ID, googleTokenEndpoint, signal);
      return googleIdentity(await fetchJson<GooglePerson>(address, 'id', withBearer(token, signal)));
    },
  };
}

async function openApple(): Promise<ProviderConsent> {
  const answer = await signInWithApple();
  return answer.type === 'success' ? { type: 'success', identify: async () => appleIdentity(answer) } : answer;
}

async function openMicrosoft(): Promise<ProviderConsent> {
  const answer = await signInWithMicrosoft();
  if (answer.type !== 'success') return answer;
  const tokenEndpoint = `${settings.outside.microsoft}/consumers/oauth2/v2.0/token`;
  const address = `${settings.outside.microsoftGraph}/oidc/userinfo`;
  return {
    type: 'success',
    async identify(signal) {
      const token = await fetchAccessToken(answer, settings.MICROSOFT_CLIENT_ID, tokenEndpoint, signal);
      return microsoftIdentity(await fetchJson<MicrosoftPerson>(address, 'sub', withBearer(token, signal)));
    },
  };
}

/** Opens the provider's sign-in page. */
export const openProviderSignIn: Record<Provider, () => Promise<ProviderConsent>> = {
  google: openGoogle,
  apple: openApple,
  microsoft: openMicrosoft,
};
