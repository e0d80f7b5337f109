import { latestWins } from '@/async/latestWins';
import { ApiFailure } from '../api/ApiFailure';
import { call } from '../api/call';
import { validRows } from '../api/checks';
import { newestOf } from '../cache/newestCachedId';
import { parseNumber } from '../format/numbers';
import type { TransactionsAnswer } from '../records/wallet';
import { perSession } from '../session/perSession';
import { session } from '../session/session';
import { storage } from '../storage/storage';
import { useStored } from '../storage/useStored';

const ask = latestWins();

/** The user's coins as the back end last told them, never worked out here; nothing until it has. */
export const useBalance = () => useStored(storage.userBalance);

/**
 * The one way in for a balance: makes a request and keeps the one that its answer tells, unless a later request has been
 * answered already. An answer without a balance changes nothing.
 *
 *     const page = await withBalanceUpdate(() => call<TransactionsAnswer>(path), ({ balance }) => balance);
 */
export async function withBalanceUpdate<Answer>(
  request: () => Promise<Answer>,
  balanceOf: (answer: Answer) => unknown,
): Promise<Answer> {
  const isNews = ask();
  const signal = session.signal();
  const answer = await request();
  if (signal.aborted) throw new ApiFailure('aborted', 'Aborted');
  const coins = asCoins(balanceOf(answer));
  if (coins !== undefined && isNews()) storage.userBalance.set(coins);
  return answer;
}

const heard = perSession<{ newest?: number }>(() => ({}));

/** The newest coins that were moved, as far as this session has heard. */
export const newestMoved = () => heard().newest;

/** The balance, and the coins that were moved last. */
async function loadLatest(signal?: AbortSignal) {
  const answer = await withBalanceUpdate(
    () => call<TransactionsAnswer>('api/transactions?page=1', { signal, withoutSuccessFlag: true }),
    ({ balance }) => balance,
  );
  const rows = answer.data?.data;
  if (Array.isArray(rows)) heard().newest = Math.max(newestMoved() ?? 0, newestOf(validRows(rows), 'transac_id'));
  return answer;
}

export const loadMoved = async () => validRows((await loadLatest()).data.data);

/** Asks anew: at the start, and after coins have moved. Resolves with the newest balance known. */
export async function getUserBalance(signal?: AbortSignal): Promise<number> {
  const coins = asCoins((await loadLatest(signal)).balance);
  if (coins === undefined) throw new ApiFailure('incomplete', 'No balance in the answer');
  return storage.userBalance.get() ?? coins;
}

function asCoins(told: unknown): number | undefined {
  const coins = parseNumber(told);
  return Number.isFinite(coins) ? coins : undefined;
}
