import { call } from '@/core/api/call';
import { isId, requireValid, validRows } from '@/core/api/checks';
import { pageResult } from '@/core/api/pages';
import { parseId, segment } from '@/core/api/segment';
import { withBalanceUpdate } from '@/core/coins/balance';
import type { Answer } from '@/core/records/page';
import type {
  ExchangeRate,
  KessamoTransactionDetails,
  TopUp,
  Transaction,
  TransactionRecordedAnswer,
  TransactionsAnswer,
} from '@/core/records/wallet';

const isTransaction = ({ transac_id }: Transaction) => isId(transac_id);

/** One page of the history. Also stores the balance, which the answer contains. */
export async function fetchTransactions(page: number, signal?: AbortSignal) {
  const { data } = await withBalanceUpdate(
    () => call<TransactionsAnswer>(`api/transactions?page=${page}`, { signal, withoutSuccessFlag: true }),
    ({ balance }) => balance,
  );
  return pageResult(data, isTransaction);
}

export async function transactionDetails(transac_id: number, signal: AbortSignal) {
  const { data } = await call<Answer<{ data: Transaction }>>(`api/transactions/${segment(transac_id)}`, { signal });
  return requireValid(data, isTransaction);
}

export const exchangeRates = async (signal: AbortSignal) =>
  validRows(await call<ExchangeRate[]>('api/exchange_rates', { signal, withoutSuccessFlag: true }));

/** The offer and the payment method. */
export type Purchase = Pick<TopUp, 'price_id' | 'transaction_type' | 'payment_method'>;

/**
 * Records a top-up that is paid through the service Kessamo, and returns its `transac_id`. The coins are credited by
 * `confirmVokariTransaction`.
 */
export async function createVokariTransaction(
  { price_id, transaction_type, payment_method }: Purchase,
  details: KessamoTransactionDetails,
  { number, fees }: { number: string; fees: number | string },
): Promise<number> {
  const body = {
    pricing_id: price_id,
    transac_method_id: payment_method.method_id,
    transac_merchand_order_id: details.IdTransaction,
    transac_external_id: details.externalId,
    transac_key: details.key_transaction,
    transac_method_number: number,
    transac_method_fees: fees,
    transac_kessamo_fees: fees, // the back end expects the same fees in both fields
    transac_type: transaction_type,
  };
  const { data } = await call<TransactionRecordedAnswer>('api/transactions', { method: 'POST', body });
  return requireValid(parseId(data?.transac_id), isId);
}

/** Credits the coins of a recorded top-up. Idempotent: repeated requests credit them only once. */
export const confirmVokariTransaction = (transac_id: number) =>
  call('api/confirm_mobile_money_transaction', { method: 'POST', body: { transac_id } });
