import { useQuery } from '@tanstack/react-query';
import { latestWins } from '@/async/latestWins';
import { ApiFailure } from '../api/ApiFailure';
import { call } from '../api/call';
import { requireValid } from '../api/checks';
import { pageResult } from '../api/pages';
import { walletKeys } from '../cache/keys';
import { newestIdOf } from '../cache/newestCachedId';
import { queryClient } from '../cache/queryClient';
import { parseNumber } from '../format/numbers';
import type { TransactionsAnswer } from '../records/wallet';
import { perSession } from '../session/perSession';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { useStored } from '../storage/useStored';
import { storeUnlockedChats } from './unlockedChats';

const startRequest = latestWins();

/** The user's coins by the server's last answer; undefined until there is one. The app never calculates the balance. */
export const useBalance = () => useStored(storage.userBalance);

const RELOAD_BALANCE_MS = 10_000;

/** The balance for a purchase. While it is too low, it is reloaded regularly: coins may arrive at any time. */
export function useBalanceFor(price: number) {
  const balance = useBalance();
  const isTooLow = balance !== undefined && balance < price;
  const queryFn = ({ signal }: { signal: AbortSignal }) => getUserBalance(signal);
  const options = { refetchInterval: RELOAD_BALANCE_MS, retry: false, gcTime: 0 };
  useQuery({ queryKey: walletKeys.awaitedCoins, queryFn, enabled: isTooLow, ...options }, queryClient);
  return balance;
}

/**
 * Makes a request whose answer contains the balance, and stores that balance. Ignores the balance of an answer that
 * arrives after that of a newer request.
 *
 *     const page = await withBalanceUpdate(() => call<TransactionsAnswer>(path), ({ balance }) => balance);
 */
export async function withBalanceUpdate<Answer>(
  request: () => Promise<Answer>,
  balanceOf: (answer: Answer) => unknown,
): Promise<Answer> {
  const isLatest = startRequest();
  const signal = session.signal();
  const answer = await request();
  if (signal.aborted) throw new ApiFailure('aborted', 'Aborted');
  const coins = asCoins(balanceOf(answer));
  if (coins !== undefined && isLatest()) storage.userBalance.set(coins);
  return answer;
}

const loadedTransactions = perSession<{ newestId?: number }>(() => ({}));

/** The id of the newest transaction that this session has loaded. */
export const newestTransactionId = () => loadedTransactions().newestId;

/** Loads the balance and the newest transactions. The answer may lack one of them. */
async function loadLatest(signal?: AbortSignal) {
  const { balance, data } = await withBalanceUpdate(
    () => call<TransactionsAnswer>('api/transactions?page=1', { signal, withoutSuccessFlag: true }),
    ({ balance }) => balance,
  );
  const transactions = data === undefined ? undefined : pageResult(data).data;
  if (transactions) {
    loadedTransactions().newestId = Math.max(newestTransactionId() ?? 0, newestIdOf(transactions, 'transac_id'));
    storeUnlockedChats(transactions);
  }
  return { balance, transactions };
}

export const loadTransactions = async () => requireValid((await loadLatest()).transactions, Array.isArray);

/** Loads the balance and the newest transactions. Rejects if the answer lacks one of them. */
export async function loadWallet() {
  const { balance, transactions } = await loadLatest();
  return { balance: requireCoins(balance), transactions: requireValid(transactions, Array.isArray) };
}

/** Reloads the balance. Resolves with the newest one, which may come from another request. */
export async function getUserBalance(signal?: AbortSignal): Promise<number> {
  const coins = requireCoins((await loadLatest(signal)).balance);
  return storage.userBalance.get() ?? coins;
}

function requireCoins(balance: unknown): number {
  const coins = asCoins(balance);
  if (coins === undefined) throw new ApiFailure('incomplete', 'No balance in the answer');
  return coins;
}

function asCoins(balance: unknown): number | undefined {
  const coins = parseNumber(balance);
  return Number.isFinite(coins) ? coins : undefined;
}
