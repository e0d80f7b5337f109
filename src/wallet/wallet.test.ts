import type { KessamoTransactionDetails, Transaction } from '@/core/records/wallet';
import { text } from '@/i18n/i18n';
import { settings } from '@/platform/settings';
import { coinOffers, paymentMethods } from './buying/offers';
import { coinsInDetail, getCoins, getTransactionType } from './history/transactionText';
import { DOLLAR_VALUES, dollarsWorth, localPrices, findRate, withFees } from './prices';
import { cardPage } from './topUp/payByCard';

const local = { ...settings };
afterEach(() => Object.assign(settings, local));

test('each local price is rounded separately', () => {
  expect(localPrices(1, '1', findRate([]))).toEqual({ amount: 656, frais_operator: 7, total: 662, devise: 'XOF' });
  expect(withFees('5.00', '3.5')).toEqual({ fees: '0.18', total: '5.18' });
  expect(withFees(10, '0')).toEqual({ fees: '0.00', total: '10.00' });
  expect([1000, 0, -4].map((coins) => dollarsWorth(coins, DOLLAR_VALUES.coin))).toEqual(['$2.50', '$0', '$0']);
});

test('the last valid rate of the currency is used', () => {
  const rate = (exchange_rate_currency: string, exchange_currency_value: number) => ({
    exchange_rate_currency,
    exchange_currency_value,
  });
  expect(findRate([rate('XOF', 600), rate('XOF', 610), rate('XOF', 0), rate('EUR', 1)])).toEqual(rate('XOF', 610));
});

const ben = { user_surname: 'Ben', user_name: 'Carter', user_username: 'ben' };

test.each([
  ['Reload', 1, null, 0, 'Achat de coins', '+0 coins', '+0 coins'],
  ['Sponsoring', 1, null, 1, 'Opinion sponsorisée', '-1 coin', '-1 coins'],
  ['Gift', 1, 2, 5, 'Envoi de gift à', '5 coins', '5 coins'], // the receiver's account was deleted
  ['Gift', 2, 1, 5, 'Gift reçu de Ben Carter (@ben)', '+5 coins', '5 coins'],
  ['Gift', 1, 1, 5, 'Gift reçu de Ben Carter (@ben)', '5 coins', '5 coins'],
  ['Reload', 1, null, undefined, 'Achat de coins', '', ''],
  ['Refund', 1, null, 5, '', '', ''],
])('%s from %s to %s', (transac_type, transac_user_id, transac_receiver_id, transac_coins, title, coins, detail) => {
  const row = { transac_type, transac_user_id, transac_receiver_id, transac_coins, user: ben } as Transaction;
  expect({ title: getTransactionType(row, 1, text), coins: getCoins(row, 1), detail: coinsInDetail(row) }).toEqual({
    title,
    coins,
    detail,
  });
});

test('values are encoded in the URL of the card page, which must be https except locally', () => {
  const details = { IdTransaction: '7&amount=1#', total: 616, number_receiver: 225 } as KessamoTransactionDetails;
  const { searchParams } = new URL(cardPage('https://pay.example/card', details, 'XOF'));
  expect(searchParams.getAll('amount')).toEqual(['616']);
  expect(searchParams.get('phone')).toBe('+225');
  expect(() => cardPage('tel:*133#', details, 'XOF')).toThrow();
  settings.isPaymentLocal = false;
  expect(() => cardPage('http://pay.example/card', details, 'XOF')).toThrow();
});

test('with another server, only the offers of the build settings are sold', () => {
  settings.isPaymentLocal = false;
  expect({ offers: coinOffers(), methods: paymentMethods() }).toEqual({ offers: [], methods: [] });
  settings.COIN_OFFERS = '[{"price_id":9,"coins":10,"amount":2}]';
  expect({ offers: coinOffers(), methods: paymentMethods() }).toEqual({
    offers: [{ price_id: 9, coins: 10, amount: 2 }],
    methods: [],
  });
});
