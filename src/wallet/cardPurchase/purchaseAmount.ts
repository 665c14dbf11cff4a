import { priceDecimals } from '@/base/currency/shownValue';
import { isDollar } from '@/network/edition/dollarCoins';
import type { NumOptions } from '@/network/number/formatNumber';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Decimals of payments. */
export const fiatPrecision = 2;
const coinPrecision = 8;

/** Unit of the typed amount: the currency of the payment, or coins. */
export type InputMode = 'fiat' | 'crypto';
export const precisionOf = { fiat: fiatPrecision, crypto: coinPrecision } as const;
/** Longer amounts don't fit on the page. */
export const maxCardAmount = 9_999_999_999;

/** Displayed decimals of bought coins: two for stablecoins in US dollars. */
export const boughtPrecision = (coin = ''): number => (isDollar(coin) ? fiatPrecision : coinPrecision);

/** Format of a coin's price. Very small prices keep their significant digits, so that they never read 0. */
export const cardPriceFormat = (price: string, fiat: string): NumOptions => ({
  precision: priceDecimals(Number(price), fiat),
  pad: Number(price) >= 1,
  subscriptZeros: true,
});

/** Approximate payment, to request the card fee that `readPurchase` needs. `rate` is the price of one coin, 0 if unknown. */
export const estimatePayment = (text: string, mode: InputMode, rate = '0'): string =>
  new SafeDecimal(text)
    .times(mode === 'fiat' ? 1 : rate)
    .toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP)
    .toFixed();

interface Terms {
  /** Price of one coin. */
  rate?: string;
  /** Card fee as a fraction of the payment: "0.02" is 2%. */
  feeShare?: string;
  /** Limits of the payment; `undefined` for no limit. */
  min?: string;
  max?: string;
}

type AmountStatus = 'empty' | 'tooMuch' | 'tooLittle' | 'payable';

/**
 * Converts the typed amount into payment and quantity, after the card fee, and checks the limits. Quantities are rounded down and
 * payments up, so that users never get less than shown.
 */
export const readPurchase = (text: string, mode: InputMode, { rate, feeShare, min, max }: Terms) => {
  const typedAmount = new SafeDecimal(text);
  const price =
    rate !== undefined && Number(rate) > 0 && feeShare !== undefined ? new SafeDecimal(rate) : undefined;
  /** Part of the payment that buys coins, as a fraction. */
  const coinShare = new SafeDecimal(1).minus(feeShare ?? 0);
  const isFiat = mode === 'fiat';
  const toTypedUnit = (
    limit: string | undefined,
    rounding: typeof SafeDecimal.ROUND_UP | typeof SafeDecimal.ROUND_DOWN,
  ) => {
    if (limit === undefined) return undefined;
    if (isFiat) return new SafeDecimal(limit);
    return (
      price && new SafeDecimal(limit).times(coinShare).div(price).toDecimalPlaces(coinPrecision, rounding)
    );
  };
  // Despite their names, both limits have the unit of the typed amount.
  const payMin = toTypedUnit(min, SafeDecimal.ROUND_UP);
  const payMax = toTypedUnit(max, SafeDecimal.ROUND_DOWN);
  const amountStatus = ((): AmountStatus => {
    if (!typedAmount.greaterThan(0)) return 'empty';
    if (payMax && typedAmount.greaterThan(payMax)) return 'tooMuch';
    return payMin && typedAmount.lessThan(payMin) ? 'tooLittle' : 'payable';
  })();
  const pay = isFiat
    ? typedAmount
    : price && typedAmount.times(price).div(coinShare).toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP);
  const coins = isFiat
    ? price && typedAmount.times(coinShare).div(price).toDecimalPlaces(coinPrecision, SafeDecimal.ROUND_DOWN)
    : typedAmount;
  return {
    amountStatus,
    /** Limits in the unit of the typed amount, unlike `payAmount`. */
    payMin: payMin?.toFixed(),
    payMax: payMax?.toFixed(),
    payAmount: pay?.toFixed(),
    coinAmount: coins?.toFixed(),
    /** Card fee in the currency of the payment; `undefined` while unknown. */
    fee: feeShare && pay?.times(feeShare).toFixed(),
  };
};
