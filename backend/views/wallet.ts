import type { Transaction } from '@/core/records/wallet';
import { newestFirst } from '../core/order';
import type { View } from '../core/routes';
import { COIN_OFFERS } from '../core/transactions';
import type { StoredTransaction } from '../rows/wallet';
import { userRow } from './people';

/** The viewer's transactions and received gifts. */
export function transactionsOf({ state, viewer }: View): StoredTransaction[] {
  const own = state.transactions.filter(
    (transaction) =>
      transaction.transac_user_id === viewer.user_id || transaction.transac_receiver_id === viewer.user_id,
  );
  return newestFirst(own, (transaction) => transaction.transac_date);
}

export function transactionRecord(view: View, { credited: _, ...row }: StoredTransaction): Transaction {
  const own = row.transac_user_id === view.viewer.user_id;
  const isGiftToUser = row.transac_model_type === 'App\\Models\\User';
  return {
    ...row,
    // The API gives a sent gift either sign. Here only gifts to a user are negative, not those to an opinion's author.
    transac_coins: own && isGiftToUser ? -row.transac_coins : row.transac_coins,
    // Hides the sender's balance from the receiver of a gift.
    transac_last_balance: own ? row.transac_last_balance : null,
    transac_new_balance: own ? row.transac_new_balance : null,
    user: userRow(view, row.transac_user_id),
    receiver: row.transac_receiver_id === null ? null : userRow(view, row.transac_receiver_id),
    method: view.state.paymentMethods.find((method) => method.method_id === row.transac_method_id) ?? null,
    pricing: COIN_OFFERS.find((offer) => offer.pricing_id === row.transac_pricing_id) ?? null,
  };
}
