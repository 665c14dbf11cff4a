import { priceDecimals } from '@/base/currency/shownValue';
import { isDollar } from '@/network/edition/dollarCoins';
import type { NumOptions } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Decimals of amounts of ordinary money. */
export const fiatPrecision = 2;
const coinPrecision = 8;

/** What the typed amount is: money to pay, or coins to get. */
export type InputMode = 'fiat' | 'crypto';
export const precisionOf = { fiat: fiatPrecision, crypto: coinPrecision } as const;
/** More digits than anybody buys for would not fit into the page. */
export const longestAmount = 9_999_999_999;

/** Decimals of coins that are bought, before and after: cents of those that stand for dollars. */
export const boughtPrecision = (coin = ''): number => (isDollar(coin) ? fiatPrecision : coinPrecision);

/** How the price of one coin is written: one of a small part of a cent never reads 0. */
export const asPrice = (price: string, fiat: string): NumOptions => ({
  precision: priceDecimals(Number(price), fiat),
  pad: Number(price) >= 1,
  subscriptZeros: true,
});

/** What an entry costs in money, before the fee. */
export const roughPayment = (text: string, mode: InputMode, rate = '0'): string =>
  new SafeDecimal(text)
    .times(mode === 'fiat' ? 1 : rate)
    .toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP)
    .toFixed();

interface Terms {
  /** The price of one coin. */
  rate?: string;
  /** Which part of a payment the card costs; "0.02" is 2 %. */
  feeShare?: string;
  /** In ordinary money; without them everything passes. */
  min?: string;
  max?: string;
}

type Verdict = 'empty' | 'tooMuch' | 'tooLittle' | 'payable';

/**
 * What an entry comes to, after the card's fee. Coins are cut and money is rounded up, so that nobody is promised more than they
 * get.
 */
export const readPurchase = (text: string, mode: InputMode, { rate, feeShare, min, max }: Terms) => {
  const typed = new SafeDecimal(text);
  const price =
    rate !== undefined && Number(rate) > 0 && feeShare !== undefined ? new SafeDecimal(rate) : undefined;
  /** What of a payment buys coins. */
  const buying = new SafeDecimal(1).minus(feeShare ?? 0);
  const isFiat = mode === 'fiat';
  const inInput = (
    limit: string | undefined,
    rounding: typeof SafeDecimal.ROUND_UP | typeof SafeDecimal.ROUND_DOWN,
  ) => {
    if (limit === undefined) return undefined;
    if (isFiat) return new SafeDecimal(limit);
    return price && new SafeDecimal(limit).times(buying).div(price).toDecimalPlaces(coinPrecision, rounding);
  };
  const payMin = inInput(min, SafeDecimal.ROUND_UP);
  const payMax = inInput(max, SafeDecimal.ROUND_DOWN);
  const verdict = ((): Verdict => {
    if (!typed.greaterThan(0)) return 'empty';
    if (payMax && typed.greaterThan(payMax)) return 'tooMuch';
    return payMin && typed.lessThan(payMin) ? 'tooLittle' : 'payable';
  })();
  const pay = isFiat
    ? typed
    : price && typed.times(price).div(buying).toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP);
  const coins = isFiat
    ? price && typed.times(buying).div(price).toDecimalPlaces(coinPrecision, SafeDecimal.ROUND_DOWN)
    : typed;
  return {
    verdict,
    payMin: payMin?.toFixed(),
    payMax: payMax?.toFixed(),
    payAmount: pay?.toFixed(),
    coinAmount: coins?.toFixed(),
    /** What the card takes of the payment, once that is known. */
    fee: feeShare && pay?.times(feeShare).toFixed(),
  };
};
