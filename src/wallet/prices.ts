import type { ExchangeRate } from '@/core/records/wallet';

type Decimal = number | string;
export type Rate = Pick<ExchangeRate, 'exchange_rate_currency' | 'exchange_currency_value'>;

/** For a back end that knows no rate of this currency. */
const BUILT_IN_RATE: Rate = { exchange_rate_currency: 'XOF', exchange_currency_value: 655.8352 };

export const rateAmong = (rates: Rate[]): Rate =>
  rates.findLast((rate) => rate.exchange_rate_currency === 'XOF' && rate.exchange_currency_value > 0) ?? BUILT_IN_RATE;

/** Halves go up, also those that a binary fraction puts a hair below. */
const round = (value: number) => Math.round(Number(value.toFixed(6)));

/** The operator's fees on a price in US$, and the sum of both: texts with two decimals. */
export function withFees(amount: Decimal, percent: Decimal) {
  const fees = round(Number(amount) * (Number(percent) || 0)) / 100;
  return { fees: fees.toFixed(2), total: (Number(amount) + fees).toFixed(2) };
}

/** In whole local units. Each is rounded from its own dollars, so the total may be one off the sum. */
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

/** A Kessamo wallet counts in a unit of its own. */
export const unitOf = (operator: string | undefined, devise: string) => (operator === 'kessamo' ? 'KS' : devise);

/** US$ for one of each: an indication, which nothing is paid by. */
export const DOLLARS = { coin: 0.0025, like: 0.0005 };

export const worth = (count: number, each: number) => `$${count > 0 ? (count * each).toFixed(2) : 0}`;
