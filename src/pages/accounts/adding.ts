import type { Identity } from '@/auth/signIn/providers';
import { isNotFound, isUnauthorized } from '@/core/api/ApiFailure';
import { allOf, isEmailAddress, isPassword, rule, type Rules } from '@/core/form/rules';
import type { AddedAccount } from '@/core/records/pages';
import { savedAccounts } from '@/core/session/savedAccounts';
import { session } from '@/core/session/session';
import { syncAccount } from '../api';

export type Credentials = { user_email: string; user_password: string };
export type AddingOutcome = 'added' | 'alreadyAdded' | 'wrongCredentials';

export const credentialRules: Rules<Credentials> = {
  user_email: allOf(
    rule(Boolean, 'profilParam:EnterYourEmail'),
    rule(isEmailAddress, 'profilParam:EnterAValidEmailAddress'),
  ),
  user_password: allOf(
    rule(Boolean, 'profilParam:EnterYourPassword'),
    rule(isPassword, 'profilParam:ThePasswordMustContainAtLeast8Characters'),
  ),
};

async function storeAccount({ user, access_token }: AddedAccount): Promise<AddingOutcome> {
  const me = session.state().user;
  // Apple may give no e-mail address: two accounts without an address are different accounts.
  if (user.user_id === me.user_id || (user.user_email && user.user_email === me.user_email)) return 'alreadyAdded';
  const entry = { user, owner: me.user_id };
  const wasAdded = savedAccounts.has(entry);
  await savedAccounts.add({ ...entry, access_token }); // the stored token may have expired
  return wasAdded ? 'alreadyAdded' : 'added';
}

export async function addByPassword(credentials: Credentials, signal: AbortSignal): Promise<AddingOutcome> {
  try {
    return await storeAccount(await syncAccount('email_password', credentials, signal));
  } catch (failure) {
    if (isUnauthorized(failure)) return 'wrongCredentials';
    if (isNotFound(failure)) return 'alreadyAdded'; // the back end's answer for the signed-in account
    throw failure;
  }
}

export async function addByProvider(identity: Identity, signal: AbortSignal): Promise<AddingOutcome> {
  const { user_email, user_oauth_provider, user_oauth_id } = identity;
  // The back end expects the name and picture only from Microsoft.
  const body = user_oauth_provider === 'microsoft' ? identity : { user_email, user_oauth_provider, user_oauth_id };
  return storeAccount(await syncAccount('social_login', body, signal));
}
