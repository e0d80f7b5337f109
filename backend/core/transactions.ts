import type { StoredUser } from '../rows/people';
import type { StoredGift, StoredTransaction } from '../rows/wallet';
import type { State } from '../state';
import { userOf } from '../views/people';
import { refuse } from './answers';

/** The price of coins in US$. */
export const COIN_OFFERS = [
  { pricing_id: 1, pricing_coins: 100, pricing_amount: '0.25' },
  { pricing_id: 2, pricing_coins: 400, pricing_amount: '1.00' },
  { pricing_id: 3, pricing_coins: 2000, pricing_amount: '5.00' },
  { pricing_id: 4, pricing_coins: 20000, pricing_amount: '50.00' },
];

type NewTransaction = Pick<StoredTransaction, 'transac_type' | 'transac_coins' | 'transac_user_id'> &
  Partial<StoredTransaction>;

export function addTransaction(state: State, fields: NewTransaction): StoredTransaction {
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
    ...fields,
  });
}

/** Takes coins from a balance and records the transaction. Ends the call with 400 if there are too few. */
export function spend(
  state: State,
  user: StoredUser,
  coins: number,
  fields: Pick<StoredTransaction, 'transac_type'> & Partial<StoredTransaction>,
): StoredTransaction {
  const before = user.user_wallet_balance;
  if (before < coins) refuse({ message: 'Balance too low' }, 400);
  user.user_wallet_balance = before - coins;
  return addTransaction(state, {
    transac_coins: coins,
    transac_user_id: user.user_id,
    transac_last_balance: before,
    transac_new_balance: user.user_wallet_balance,
    ...fields,
  });
}

/** Credits a paid top-up. A second call for the same top-up changes nothing. */
export function creditTopUp(state: State, topUp: StoredTransaction): void {
  const user = state.users.get(topUp.transac_user_id);
  if (!user || topUp.credited) return;
  topUp.credited = true;
  topUp.transac_status = 'SUCCESS';
  topUp.transac_last_balance = user.user_wallet_balance;
  user.user_wallet_balance += topUp.transac_coins;
  topUp.transac_new_balance = user.user_wallet_balance;
}

/** Pays for a gift: takes its price from the sender and credits the receiver. */
export function giveGift(
  state: State,
  sender: StoredUser,
  gift: Omit<StoredGift, 'recom_id' | 'recom_user' | 'recom_date'>,
  at: string = state.clock.now(),
): void {
  const receiver = userOf(state, gift.recom_receiver);
  spend(state, sender, gift.recom_coins, {
    transac_type: 'Gift',
    transac_date: at,
    transac_receiver_id: receiver.user_id,
    transac_model_id: gift.recom_sond_id ?? receiver.user_id,
    transac_model_type: gift.recom_sond_id === null ? 'App\\Models\\User' : 'App\\Models\\Opinion',
  });
  receiver.user_wallet_balance += gift.recom_coins;
  state.gifts.insert({ ...gift, recom_user: sender.user_id, recom_date: at });
}
