import type { TransactionMethod } from '@/core/records/wallet';
import { settings } from '@/platform/settings';

/** `amount` in US$. */
export type CoinOffer = { price_id: number; coins: number; amount: number };

const localOffers: CoinOffer[] = [
  { price_id: 1, coins: 100, amount: 0.25 },
  { price_id: 2, coins: 400, amount: 1 },
  { price_id: 3, coins: 2000, amount: 5 },
  { price_id: 4, coins: 20000, amount: 50 },
];

const localMethods = (
  [
    [4, 'ORANGE_MONEY', 'Orange Money', '2', 'orange_money'],
    [5, 'MTN_MOMO', 'MTN MoMo', '2', 'mtn_momo'],
    [6, 'MOOV_FLOOZ', 'Moov Flooz', '2', 'moov_flooz'],
    [7, 'KESSAMO', 'Kessamo', '0', 'kessamo'],
    [1, 'VISA', 'Visa', '3.5', 'visa'],
    [2, 'MASTER_CARD', 'Mastercard', '3.5', 'mastercard'],
  ] as const
).map(([method_id, method_tag, method_name, method_fees, logo]): TransactionMethod => {
  const method_logo_url = `${settings.API_URL}/media/methods-${logo}.png`;
  return { method_id, method_tag, method_name, method_fees, method_logo_url };
});

/**
 * The list from the build settings, which `app.config.ts` has validated. The built-in lists are only for the local
 * server: on another one the same ids could mean other offers.
 */
function configured<Row>(setting: string, local: Row[]): Row[] {
  if (setting) return JSON.parse(setting) as Row[];
  return settings.isPaymentLocal ? local : [];
}

export const coinOffers = () => configured(settings.COIN_OFFERS, localOffers);

export const paymentMethods = () => configured(settings.PAYMENT_METHODS, localMethods);
