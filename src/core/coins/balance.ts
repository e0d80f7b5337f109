import { latestWins } from '@/async/latestWins';
import { ApiFailure } from '../api/ApiFailure';
import { call } from '../api/call';
import type { TransactionsAnswer } from '../records/wallet';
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
 *     const page = await keepingBalance(() => call<TransactionsAnswer>(path), ({ balance }) => balance);
 */
export async function keepingBalance<Answer>(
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

/** Asks anew: at the start, and after coins have moved. Resolves with the newest balance known. */
export async function getUserBalance(signal?: AbortSignal): Promise<number> {
  const answer = await keepingBalance(
    () => call<TransactionsAnswer>('api/transactions?page=1', { signal }),
    ({ balance }) => balance,
  );
  const coins = asCoins(answer.balance);
  if (coins === undefined) throw new ApiFailure('incomplete', 'No balance in the answer');
  return storage.userBalance.get() ?? coins;
}

/** The back end writes some of its numbers as texts. */
function asCoins(told: unknown): number | undefined {
  const coins = typeof told === 'string' && told.trim() ? Number(told) : told;
  return typeof coins === 'number' && Number.isFinite(coins) ? coins : undefined;
}
