import { useStore } from 'zustand';
import { isUser } from '../api/checks';
import type { AccountEntry } from '../records/pages';
import { persisted } from '../store/persisted';
import { secrets } from './secrets';

type EntryWithToken = AccountEntry & { access_token?: string };

const place = persisted.part('ReducerMultiAccount');
const entries = () => place.get().accounts;

export const useKeptAccounts = () =>
  useStore(persisted.store, ({ ReducerMultiAccount }) => ReducerMultiAccount.accounts);

/** Tokens lie in the secure storage alone. */
function withoutToken(entry: EntryWithToken): AccountEntry {
  const bare = { ...entry };
  delete bare.access_token;
  return bare;
}

const isOf =
  (user_id: number) =>
  ({ user }: AccountEntry) =>
    user?.user_id === user_id;

const namedIds = () => [...new Set(entries().flatMap(({ user }) => (isUser(user) ? user.user_id : [])))];

/** Whether this owner's list names the account. */
const has = ({ user, owner }: AccountEntry) =>
  entries()
    .filter(isOf(user.user_id))
    .some((kept) => kept.owner === owner);

async function keepToken({ user, access_token }: EntryWithToken) {
  if (!access_token) return;
  await secrets.noteAccounts([...namedIds(), user.user_id]);
  await secrets.accountToken(user.user_id).set(access_token);
}

/** The token of an account goes with the last entry that names it. */
async function remove(isOut: (entry: AccountEntry) => boolean) {
  const before = namedIds();
  place.set({ accounts: entries().filter((entry) => !isOut(entry)) });
  const left = namedIds();
  const gone = before.filter((user_id) => !left.includes(user_id));
  const deletions = gone.map((user_id) => secrets.accountToken(user_id).delete());
  await Promise.allSettled([...deletions, secrets.noteAccounts(left)]); // the list goes ahead
}

/**
 * Changes the accounts kept for switching, which `useKeptAccounts` reads: the entries lie in the container, each
 * account's token in the secure storage. An entry is there only once its token is.
 */
export const keptAccounts = {
  has,
  /** An account that its owner keeps already only gets the new token. */
  async add(entry: EntryWithToken) {
    await keepToken(entry);
    if (!has(entry)) place.set({ accounts: [...entries(), withoutToken(entry)] });
  },
  async update(entry: EntryWithToken) {
    await keepToken(entry);
    const isMeant = isOf(entry.user.user_id);
    place.set({ accounts: entries().map((old) => (isMeant(old) ? withoutToken(entry) : old)) });
  },
  /** Takes the account off every owner's list. */
  remove: ({ user }: Pick<AccountEntry, 'user'>) => remove(isOf(user.user_id)),
  /** Takes it off with the list of its own. */
  removeOwner: ({ user: { user_id } }: Pick<AccountEntry, 'user'>) =>
    remove((entry) => isOf(user_id)(entry) || entry.owner === user_id),
  clear: () => remove(() => true),
  /** Null when there is none. Rejects when it can't be read. */
  getAccountToken: async (user_id: number) => (await secrets.accountToken(user_id).get()) || null,
};
