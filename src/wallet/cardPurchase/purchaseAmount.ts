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

/** Approximate payment, to request the card fee that `readPurchase` needs. `price` is that of one coin, 0 if unknown. */
export const estimatePayment = (text: string, mode: InputMode, price = '0'): string =>
  new SafeDecimal(text)
    .times(mode === 'fiat' ? 1 : price)
    .toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP)
    .toFixed();

interface Terms {
  /** Price of one coin. */
  price?: string;
  /** Card fee as a fraction of the payment: "0.02" is 2%. */
  feeRate?: string;
  /** Limits of the payment; `undefined` for no limit. */
  min?: string;
  max?: string;
}

type AmountStatus = 'empty' | 'tooMuch' | 'tooLittle' | 'payable';
type Rounding = typeof SafeDecimal.ROUND_UP | typeof SafeDecimal.ROUND_DOWN;

/**
 * Returns functions that convert a payment into the coins that it buys after the card fee, and back. They return `undefined` while
 * price or fee are unknown.
 */
const createConversion = ({ price, feeRate }: Terms) => {
  const isKnown = price !== undefined && Number(price) > 0 && feeRate !== undefined;
  const coinPrice = isKnown ? new SafeDecimal(price) : undefined;
  /** Part of the payment that buys coins, as a fraction. */
  const coinShare = new SafeDecimal(1).minus(feeRate ?? 0);
  return {
    toCoins: (payment: SafeDecimal, rounding: Rounding) =>
      coinPrice && payment.times(coinShare).div(coinPrice).toDecimalPlaces(coinPrecision, rounding),
    toPayment: (coins: SafeDecimal) =>
      coinPrice && coins.times(coinPrice).div(coinShare).toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP),
  };
};

const statusOf = (typedAmount: SafeDecimal, min?: SafeDecimal, max?: SafeDecimal): AmountStatus => {
  if (!typedAmount.greaterThan(0)) return 'empty';
  if (max && typedAmount.greaterThan(max)) return 'tooMuch';
  return min && typedAmount.lessThan(min) ? 'tooLittle' : 'payable';
};

/**
 * Converts the typed amount into payment and quantity, after the card fee, and checks the limits. Quantities are rounded down and
 * payments up, so that users never get less than shown.
 */
export const readPurchase = (text: string, mode: InputMode, terms: Terms) => {
  const { feeRate, min, max } = terms;
  const typedAmount = new SafeDecimal(text);
  const { toCoins, toPayment } = createConversion(terms);
  const isFiat = mode === 'fiat';
  const toTypedUnit = (limit: string | undefined, rounding: Rounding) => {
    if (limit === undefined) return undefined;
    const payment = new SafeDecimal(limit);
    return isFiat ? payment : toCoins(payment, rounding);
  };
  const minTyped = toTypedUnit(min, SafeDecimal.ROUND_UP);
  const maxTyped = toTypedUnit(max, SafeDecimal.ROUND_DOWN);
  const payment = isFiat ? typedAmount : toPayment(typedAmount);
  const coins = isFiat ? toCoins(typedAmount, SafeDecimal.ROUND_DOWN) : typedAmount;
  return {
    amountStatus: statusOf(typedAmount, minTyped, maxTyped),
    /** Limits of the typed amount: in coins if the user types coins, even though `payAmount` is in the currency of the payment. */
    payMin: minTyped?.toFixed(),
    payMax: maxTyped?.toFixed(),
    payAmount: payment?.toFixed(),
    coinAmount: coins?.toFixed(),
    /** Card fee in the currency of the payment; `undefined` while unknown. */
    fee: feeRate && payment?.times(feeRate).toFixed(),
  };
};
