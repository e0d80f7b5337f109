import type { ExchangeRate } from '@/core/records/wallet';
import { notFound, refuse } from '../core/answers';
import { notify } from '../core/notify';
import { routes, type Call } from '../core/routes';
import { addTransaction, COIN_OFFERS, creditTopUp, giveGift } from '../core/transactions';
import type { StoredTransaction } from '../rows/wallet';
import { opinionRecord } from '../views/opinions';
import { isBlockedEitherWay, userOf } from '../views/people';
import { visibleOpinion } from '../views/visibility';
import { transactionRecord, transactionsOf } from '../views/wallet';

/** The exchange rates to the US$. The app uses the last one of its currency. */
const RATES: readonly [currency: string, value: number][] = [
  ['EUR', 0.9214],
  ['XOF', 612.5],
  ['GHS', 15.42],
  ['XOF', 604.4],
];

export default routes({
  'GET api/transactions': (call) => ({
    balance: call.viewer.user_wallet_balance,
    data: call.page(transactionsOf(call), (row) => transactionRecord(call, row)),
  }),

  'GET api/transactions/{transac_id}': (call) => {
    const row = transactionsOf(call).find((transaction) => transaction.transac_id === call.path.transac_id);
    return { data: transactionRecord(call, row ?? notFound('No such transaction')) };
  },

  'POST api/transactions': (call) => ({ data: { transac_id: recordTopUp(call).transac_id } }),

  'POST api/confirm_mobile_money_transaction': ({ state, viewer, body }) => {
    const topUp = state.transactions.get(body.int('transac_id'));
    if (topUp?.transac_type !== 'Reload' || topUp.transac_user_id !== viewer.user_id) notFound('No such top-up');
    // The app's claim isn't enough: the payment service has to confirm the payment.
    const payment = state.payments.get(Number(topUp.transac_merchand_order_id));
    if (!payment?.paid) refuse({ message: 'Not paid' });
    creditTopUp(state, topUp);
  },

  'GET api/exchange_rates': () =>
    RATES.map(([currency, value], index): ExchangeRate => ({
      exchange_rate_id: 161 + index, // any unique number
      exchange_rate_currency: currency,
      exchange_currency_value: value,
      exchange_default_currency: currency === 'EUR', // not used by the app
    })),

  'GET api/types_recompenses': ({ state }) => state.giftTypes,

  'POST api/recompenses': (call) => {
    const { state, viewer, body } = call;
    const type = state.giftTypes.find((giftType) => giftType.type_recom_id === body.int('recom_type_id'));
    if (!type) refuse({ message: 'No such gift' }, 422);
    const opinion = body.int('recom_sond_id') === null ? null : visibleOpinion(call, body.int('recom_sond_id'));
    const receiver = userOf(state, opinion ? opinion.sond_user : body.int('recom_user_id'));
    const [from, to] = [viewer.user_id, receiver.user_id];
    if (from === to || isBlockedEitherWay(state, from, to)) refuse({ message: 'No gift can be given here' }, 403);
    giveGift(state, viewer, {
      recom_receiver: to,
      recom_sond_id: opinion?.sond_id ?? null,
      recom_type_id: type.type_recom_id,
      recom_coins: type.type_recom_value,
      recom_text: body.text('recom_text') ?? '',
    });
    notify(state, 'gift', { from, to, gift: type.type_recom_id, opinion: opinion?.sond_id });
    return opinion ? { datas: opinionRecord(call, opinion) } : { user_token: receiver.device_token ?? '' };
  },
});

/** Records a payment. If the app repeats the call after a lost answer, this returns the existing record. */
function recordTopUp({ state, viewer, body }: Call): StoredTransaction {
  const order = body.text('transac_merchand_order_id') ?? refuse({ message: 'No payment' }, 422);
  const offer = COIN_OFFERS.find((offer) => offer.pricing_id === body.int('pricing_id'));
  if (!offer || body.text('transac_type') !== 'Reload') refuse({ message: 'No such offer' }, 422);
  const existing = state.transactions.find((transaction) => transaction.transac_merchand_order_id === order);
  if (existing) return existing.transac_user_id === viewer.user_id ? existing : refuse({ message: 'Already recorded' });
  return addTransaction(state, {
    transac_type: 'Reload',
    transac_coins: offer.pricing_coins,
    transac_amount: offer.pricing_amount,
    transac_user_id: viewer.user_id,
    transac_method_id: body.int('transac_method_id'),
    transac_merchand_order_id: order,
    transac_external_id: body.text('transac_external_id'),
    transac_key: body.text('transac_key'),
    transac_method_number: body.text('transac_method_number'),
    transac_method_fees: body.text('transac_method_fees'),
    transac_kessamo_fees: body.text('transac_kessamo_fees'),
    transac_pricing_id: offer.pricing_id,
    transac_status: 'PENDING',
  });
}
