/*
 * Replays a fixed list of top-ups, sponsorings and gifts on a state, so that one seed account gets
 * a wallet history whose balances add up. Each entry becomes a call into `core/transactions`, and
 * the balance on the account's row carries over from one entry to the next. Offers, gift types and
 * payment methods have to be in place beforehand, because an entry that refers to a missing one
 * stops the seeding with an error. A last check compares the resulting balance with the one that
 * the account had at the start.
 */
import type { TransactionMethod } from '@/core/records/wallet';
import { HOUR } from '../core/Clock';
import { addTransaction, COIN_OFFERS, creditTopUp, giveGift, spend } from '../core/transactions';
import type { State } from '../state';
import { seedOpinion } from './opinions';
import { seedUser } from './people';

/**
 * The kind isn't stored: `applyTransaction` tells it from the key that is present, first `method`,
 * then `sponsoring`, and takes the rest for gifts. `hours` is the age, `offer` is a `pricing_id`
 * and not an index, and `sponsoring` is the number of coins to spend.
 */
type SeedTransaction = { hours: number } & (
  | { method: TransactionMethod['method_tag']; offer: number; number?: string }
  | { sponsoring: number; opinion?: string }
  /** For a gift: to the author of an opinion, or in a chat. */
  | { from: string; to: string; gift: string; opinion?: string }
);

/** Awa's transactions, newest first. */
const TRANSACTIONS: readonly SeedTransaction[] = [
  { hours: 2, from: 'awa', to: 'ben', gift: 'COFFEE', opinion: 'warm-loaf' },
  { hours: 6, from: 'marcus_ade', to: 'awa', gift: 'ROSE', opinion: 'awa-epinglee' },
  { hours: 7, from: 'awa', to: 'fay', gift: 'TROPHY', opinion: 'sept' },
  { hours: 9, sponsoring: 40, opinion: 'awa-epinglee' },
  { hours: 27, from: 'awa', to: 'aminata_zongo', gift: 'TROPHY', opinion: 'lettre' },
  { hours: 28, from: 'awa', to: 'aminata_zongo', gift: 'ROSE', opinion: 'lettre' },
  { hours: 43, from: 'awa', to: 'rodrigue237', gift: 'TROPHY', opinion: 'drums' },
  { hours: 49, method: 'ORANGE_MONEY', offer: 3, number: '0701020304' },
  { hours: 70, from: 'ben', to: 'awa', gift: 'COFFEE' },
  { hours: 98, from: 'fay', to: 'awa', gift: 'TROPHY', opinion: 'awa-epinglee' },
  { hours: 121, from: 'sophie_vdb', to: 'awa', gift: 'ROSE', opinion: 'awa-epinglee' },
  { hours: 165, method: 'MTN_MOMO', offer: 2, number: '0501020304' },
  { hours: 190, from: 'awa', to: 'fay', gift: 'ROYALTY' },
  { hours: 240, from: 'giulia_p', to: 'awa', gift: 'TROPHY', opinion: 'awa-epinglee' },
  { hours: 290, from: 'papa_moussa', to: 'awa', gift: 'COFFEE' },
  { hours: 420, method: 'WAVE', offer: 2, number: '0701020304' },
  { hours: 500, sponsoring: 200 },
  { hours: 610, method: 'MOOV_FLOOZ', offer: 1, number: '0101020304' },
  { hours: 700, from: 'awa', to: 'gloria_a', gift: 'ROYALTY' },
  { hours: 810, from: 'mariam_t', to: 'awa', gift: 'ROSE' },
  { hours: 950, method: 'KESSAMO', offer: 2, number: '0701020304' },
  { hours: 1100, sponsoring: 1000 },
  { hours: 1300, from: 'awa', to: 'mariam_t', gift: 'COFFEE' },
  { hours: 1500, method: 'VISA', offer: 4 },
  { hours: 1900, method: 'MASTER_CARD', offer: 3 },
];

/** Awa's balance before the first transaction. After the last one she has the balance of her seed account. */
const FIRST_BALANCE = 38;

/** Applies the transactions from the oldest on, so that each balance is correct. */
export function seedWallet(state: State): void {
  const awa = seedUser(state, 'awa');
  // Has to be read before the next statement overwrites it, as it is the target of the check at
  // the end.
  const lastBalance = awa.user_wallet_balance;
  awa.user_wallet_balance = FIRST_BALANCE;
  // The copy is needed because `reverse` works in place: without it, a second call would start
  // with the newest entry. The entry from 1900 hours ago is applied first, the one from 2 hours
  // ago last.
  for (const transaction of [...TRANSACTIONS].reverse()) applyTransaction(state, transaction);
  // A new entry, or a changed offer or gift value, can shift the final balance. `FIRST_BALANCE` or
  // the list then has to be adapted, or the seeding ends here.
  if (awa.user_wallet_balance !== lastBalance) {
    throw new Error(`The transactions end with a balance of ${awa.user_wallet_balance} instead of ${lastBalance}`);
  }
}

function applyTransaction(state: State, transaction: SeedTransaction): void {
  const awa = seedUser(state, 'awa');
  const at = state.clock.ago(transaction.hours * HOUR);
  const opinion =
    'opinion' in transaction && transaction.opinion ? seedOpinion(state, transaction.opinion).sond_id : null;

  if ('method' in transaction) {
    const offer = COIN_OFFERS.find((offer) => offer.pricing_id === transaction.offer);
    const method = state.paymentMethods.find((method) => method.method_tag === transaction.method);
    if (!offer || !method) throw new Error(`No offer ${transaction.offer} or no method ${transaction.method}`);
    // The fee is a percentage of the amount. The product is in hundredths, so rounding it before
    // the division leaves at most two decimals: 655 at 1.5 gives 982.5, then 983, then "9.83".
    const fees = String(Math.round(Number(offer.pricing_amount) * Number(method.method_fees)) / 100);
    // Newer top-ups get higher numbers: 49 hours ago gives KS-9951, 1500 hours ago KS-8500. Two
    // top-ups with equal `hours` would share the order, the external id and the key.
    const order = `KS-${10_000 - transaction.hours}`;
    creditTopUp(
      state,
      addTransaction(state, {
        transac_type: 'Reload',
        transac_date: at,
        transac_coins: offer.pricing_coins,
        transac_amount: offer.pricing_amount,
        transac_user_id: awa.user_id,
        transac_method_id: method.method_id,
        transac_merchand_order_id: order,
        transac_external_id: `EXT-${order}`,
        transac_key: `key-${order}`,
        transac_method_number: transaction.number ?? 'XXXX-XXXX-XXXX-0000',
        transac_method_fees: fees,
        transac_kessamo_fees: fees,
        transac_pricing_id: offer.pricing_id,
      }),
    );
  } else if ('sponsoring' in transaction) {
    // Without an opinion, as in the entries of 500 and 1100 hours ago, the model's id and type are
    // both null, so neither is set without the other.
    spend(state, awa, transaction.sponsoring, {
      transac_type: 'Sponsoring',
      transac_date: at,
      transac_model_id: opinion,
      transac_model_type: opinion === null ? null : 'App\\Models\\Opinion',
    });
  } else {
    const gift = state.giftTypes.find((giftType) => giftType.type_recom_tag === transaction.gift);
    if (!gift) throw new Error(`No gift ${transaction.gift}`);
    const sender = seedUser(state, transaction.from);
    const names = `${sender.user_surname} ${sender.user_name}`;
    // The gift type sets the price, so the list holds just its tag. `recom_sond_id` is null for a
    // gift in a chat.
    giveGift(
      state,
      sender,
      {
        recom_receiver: seedUser(state, transaction.to).user_id,
        recom_sond_id: opinion,
        recom_type_id: gift.type_recom_id,
        recom_coins: gift.type_recom_value,
        recom_text: `${names} vous avez offert un gift ${gift.type_recom_name} soit ${gift.type_recom_value} coin(s).`,
      },
      at,
    );
  }
}
