import { isUser } from '../api/checks';
import type { AccountEntry } from '../records/pages';
import { persisted, type PersistedAction } from '../store/persisted';
import { secrets } from './secrets';

type EntryWithToken = AccountEntry & { access_token?: string };

const entries = () => persisted.state().ReducerMultiAccount.accounts;
const namedIds = () => [...new Set(entries().flatMap(({ user }) => (isUser(user) ? user.user_id : [])))];

/** Whether this owner's list names the account. */
const has = ({ user, owner }: AccountEntry) =>
  entries().some((kept) => kept.owner === owner && kept.user?.user_id === user.user_id);

async function keepToken({ user, access_token }: EntryWithToken) {
  if (!access_token) return;
  await secrets.noteAccounts([...namedIds(), user.user_id]);
  await secrets.accountToken(user.user_id).set(access_token);
}

/** The token of an account goes with the last entry that names it. */
async function remove(...actions: PersistedAction[]) {
  const before = namedIds();
  actions.forEach(persisted.dispatch);
  const left = namedIds();
  const gone = before.filter((user_id) => !left.includes(user_id));
  const deletions = gone.map((user_id) => secrets.accountToken(user_id).delete());
  await Promise.allSettled([...deletions, secrets.noteAccounts(left)]); // the list goes ahead
}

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
  remove: (entry: Pick<AccountEntry, 'user'>) => remove({ type: 'MULTI_ACCOUNT_DELETE_PROFILE', payload: entry }),
  /** Takes it off with the list of its own. */
  removeOwner: (entry: Pick<AccountEntry, 'user'>) =>
    remove(
      { type: 'MULTI_ACCOUNT_DELETE_PROFILE', payload: entry },
      { type: 'MULTI_ACCOUNT_DELETE_OWNER', payload: entry.user.user_id },
    ),
  clear: () => remove({ type: 'MULTI_ACCOUNT_CLEAR_ALL' }),
  /** Null when there is none. Rejects when it can't be read. */
  getAccountToken: async (user_id: number) => (await secrets.accountToken(user_id).get()) || null,
};
