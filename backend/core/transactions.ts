import type { StoredUser } from '../rows/people';
import type { StoredTransaction } from '../rows/wallet';
import type { State } from '../state';
import { refuse } from './answers';

type Known = Pick<StoredTransaction, 'transac_type' | 'transac_coins' | 'transac_user_id'> & Partial<StoredTransaction>;

export function addTransaction(state: State, known: Known): StoredTransaction {
  return state.transactions.insert({
    transac_amount: null,
    transac_date: state.clock.now(),
    transac_receiver_id: null,
    transac_method_id: null,
    transac_merchand_order_id: null,
    transac_external_id: null,
    transac_key: null,
    transac_method_number: null,
    transac_method_fees: null,
    transac_kessamo_fees: null,
    transac_pricing_id: null,
    transac_last_balance: null,
    transac_new_balance: null,
    transac_model_id: null,
    transac_model_type: null,
    transac_status: 'SUCCESS',
    credited: false,
    ...known,
  });
}

/** Takes coins from a user's balance and records it; ends the call with 400 when there are too few. */
export function spend(
  state: State,
  user: StoredUser,
  coins: number,
  facts: Pick<StoredTransaction, 'transac_type'> & Partial<StoredTransaction>,
): StoredTransaction {
  const before = user.user_wallet_balance;
  if (before < coins) refuse({ message: 'Balance too low' }, 400);
  user.user_wallet_balance = before - coins;
  return addTransaction(state, {
    transac_coins: coins,
    transac_user_id: user.user_id,
    transac_last_balance: before,
    transac_new_balance: user.user_wallet_balance,
    ...facts,
  });
}
