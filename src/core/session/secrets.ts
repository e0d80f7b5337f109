import { secureStore } from '@/platform/secureStore';
import { isUser } from '../api/checks';
import type { OwnerSession } from '../records/pages';

/** A key of the secure storage. Reading and deleting may fail. */
const secret = (key: string) => ({
  get: () => secureStore.get(key),
  set: (value: string) => secureStore.set(key, value),
  delete: () => secureStore.delete(key),
});

const token = secret('token');
const requestPermission = secret('request_permission');
const owner = secret('owner');
const accountToken = (user_id: number) => secret(`account_token_${user_id}`);
const accountIds = secret('account_ids');

function parseOwner(text: string | null): OwnerSession | null {
  if (!text) return null;
  try {
    const session: Partial<OwnerSession> | null = JSON.parse(text);
    return isUser(session?.user) && typeof session?.access_token === 'string' ? (session as OwnerSession) : null;
  } catch {
    return null;
  }
}

/** The end of a session deletes `token` and `owner`; the others stay. */
export const secrets = {
  /** Of the signed-in account. */
  token,
  /** `granted` once the user went on in the permission explainer. */
  requestPermission,
  /** The person who signed in as a page. */
  owner: {
    get: async () => parseOwner(await owner.get()),
    set: (session: OwnerSession) => owner.set(JSON.stringify(session)),
    delete: owner.delete,
  },
  /** Of an account kept for switching. */
  accountToken,
  /** Of whom there are such tokens, for `clear`: a secure storage can't tell what lies in it. */
  noteAccounts: (user_ids: number[]) => accountIds.set(user_ids.join(' ')),

  async clear() {
    const user_ids = (await accountIds.get())?.match(/\d+/g) ?? [];
    const all = [token, requestPermission, owner, ...user_ids.map(Number).map(accountToken), accountIds];
    await Promise.all(all.map((one) => one.delete()));
  },
};
