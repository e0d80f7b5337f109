import type { KessamoTransactionDetails } from '@/core/records/wallet';
import { currentLanguage } from '@/i18n/i18n';
import { openable } from '@/platform/openable';
import { settings } from '@/platform/settings';
import { createVokariTransaction, type Purchase } from '../api';
import type { LocalPrices } from '../prices';
import { type Card, rechargeByCard } from './kessamo';

/** Throws for an address on which no card number should be typed. */
export function cardPage(api_url: string, details: KessamoTransactionDetails, currency: string): string {
  const page = openable(api_url, settings.isPaymentLocal ? ['https:', 'http:'] : ['https:']);
  const query = Object.entries({
    application: 'Vokari',
    lang: currentLanguage() === 'fr' ? 'french' : 'english',
    id_transaction: details.IdTransaction,
    amount: details.total,
    currency,
    phone: `+${details.number_receiver}`,
    operator: details.operator_wallet,
  }).map(([name, value]) => `${name}=${encodeURIComponent(value)}`);
  return `${page}${page.includes('?') ? '&' : '?'}${query.join('&')}`;
}

/**
 * Starts and records a top-up, and resolves with the page on which it is paid; the back end hears of that by itself.
 * Nothing is charged before that page, so nothing is stored, and after any failure it is safe to begin again.
 */
export async function payByCard(card: Card, purchase: Purchase, prices: LocalPrices, dollarFees: string) {
  const { api_url, details } = await rechargeByCard(card, prices);
  const page = cardPage(api_url, details, prices.devise);
  const number = `XXXX-XXXX-XXXX-${settings.KESSAMO_WALLET.slice(-4)}`;
  await createVokariTransaction(purchase, details, { number, fees: dollarFees });
  return page;
}
