import type { ExchangeRate } from '@/core/records/wallet';

type Decimal = number | string;
export type Rate = Pick<ExchangeRate, 'exchange_rate_currency' | 'exchange_currency_value'>;

/** Per US$. Used if the server has no rate for this currency. */
const BUILT_IN_RATE: Rate = { exchange_rate_currency: 'XOF', exchange_currency_value: 655.8352 };

/** If the server sends several rates for a currency, the last one applies. */
export const findRate = (rates: Rate[]): Rate =>
  rates.findLast((rate) => rate.exchange_rate_currency === 'XOF' && rate.exchange_currency_value > 0) ?? BUILT_IN_RATE;

/** Rounds halves up, also if floating-point arithmetic made 2.5 into 2.4999999999. */
const round = (value: number) => Math.round(Number(value.toFixed(6)));

/** The operator's fees for a price in US$, and the total. Both are texts with two decimals. */
export function withFees(amount: Decimal, percent: Decimal) {
  const feesInCents = round(Number(amount) * (Number(percent) || 0)); // 1 % of a dollar is a cent
  const fees = feesInCents / 100;
  return { fees: fees.toFixed(2), total: (Number(amount) + fees).toFixed(2) };
}

/**
 * Prices in whole units of the local currency. Each is rounded separately, so the total may differ from the sum by 1.
 */
export function localPrices(amount: Decimal, percent: Decimal, rate: Rate) {
  const { fees, total } = withFees(amount, percent);
  const local = (dollars: Decimal) => round(Number(dollars) * rate.exchange_currency_value);
  return {
    amount: local(amount),
    frais_operator: local(fees),
    total: local(total),
    devise: rate.exchange_rate_currency,
  };
}

export type LocalPrices = ReturnType<typeof localPrices>;

/** Kessamo wallets have their own currency. */
export const currencyOf = (operator: string | undefined, devise: string) => (operator === 'kessamo' ? 'KS' : devise);

/** The approximate value of one coin and one like in US$. Not used for payments. */
export const DOLLAR_VALUES = { coin: 0.0025, like: 0.0005 };

export const dollarsWorth = (count: number, each: number) => `$${count > 0 ? (count * each).toFixed(2) : 0}`;
