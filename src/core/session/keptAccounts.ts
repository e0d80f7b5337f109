import type { AccountEntry } from '../records/pages';
import { persisted } from '../store/persisted';
import { secrets } from './secrets';

type EntryWithToken = AccountEntry & { access_token?: string };

async function keepToken({ user, access_token }: EntryWithToken) {
  if (access_token) await secrets.accountToken(user.user_id).set(access_token);
}

const entries = () => persisted.state().ReducerMultiAccount.accounts;

/** Whether this owner's list names the account. */
const has = ({ user, owner }: AccountEntry) =>
  entries().some((kept) => kept.owner === owner && kept.user?.user_id === user.user_id);

const forgetToken = (user_id: number) =>
  secrets
    .accountToken(user_id)
    .delete()
    .catch(() => {}); // the list goes ahead

/**
 * Changes the accounts kept for switching, which `useMultiAccountReducer` reads: the entries lie in the container, each
 * account's token in the secure storage. An entry is there only once its token is; else `add` and `update` reject.
 */
export const keptAccounts = {
  has,
  /** An account that its owner keeps already only gets the new token. */
  async add(entry: EntryWithToken) {
    await keepToken(entry);
    if (!has(entry)) persisted.dispatch({ type: 'MULTI_ACCOUNT_ADD_PROFILE', payload: entry });
  },
  async update(entry: EntryWithToken) {
    await keepToken(entry);
    persisted.dispatch({ type: 'MULTI_ACCOUNT_UPDATE_PROFILE', payload: entry });
  },
  /** Takes the account off every owner's list. */
  async remove(entry: Pick<AccountEntry, 'user'>) {
    persisted.dispatch({ type: 'MULTI_ACCOUNT_DELETE_PROFILE', payload: entry });
    await forgetToken(entry.user.user_id);
  },
  async clear() {
    const ids = new Set(entries().map(({ user }) => user.user_id));
    persisted.dispatch({ type: 'MULTI_ACCOUNT_CLEAR_ALL' });
    await Promise.all([...ids].map(forgetToken));
  },
  /** For `switchAccount`: null when there is none. */
  getAccountToken: async (user_id: number) =>
    (await secrets
      .accountToken(user_id)
      .get()
      .catch(() => null)) || null,
};
