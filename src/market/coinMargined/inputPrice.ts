import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Converts prices between display and trading. Coin-margined pairs are traded at 1 ÷ the displayed price.

/** Used for pairs without a price step. */
const defaultDecimals = 16;

/**
 * Number of decimals of traded prices. Don't use `precision` for coin-margined pairs: it belongs to the displayed price, and
 * would round 1 ÷ 67,000 to 0.
 */
export const tradedDecimals = (symbol?: Pick<ExchangeSymbol, 'limit'>): number =>
  new SafeDecimal(symbol?.limit?.price?.min ?? 0).decimalPlaces() || defaultDecimals;

/**
 * Both functions below use this, as the formula is the same in both directions: 1 ÷ (1 ÷ price) is the price again. `precision`:
 * number of decimals of the result. Undefined if the price is not a positive number.
 */
const convertPrice = (price: Numeric | undefined, precision: number, mode?: string) => {
  const value = new SafeDecimal(orNaN(price));
  const isPositive = value.greaterThan(0);
  if (!isPositive) return undefined;
  const converted = mode === GridFuturesMode.coin_m ? new SafeDecimal(1).div(value) : value;
  return converted.toDecimalPlaces(precision, SafeDecimal.ROUND_HALF_UP).toFixed();
};

/**
 * Converts a displayed price into a traded one. Pass `tradedDecimals` as the precision: fewer decimals would change the price.
 */
export const parseInputPriceToReal = (price: Numeric | undefined, precision: number, mode?: string) =>
  convertPrice(price, precision, mode);

/**
 * Converts a traded price into a displayed one, rounded to `precision`. Use `parsePriceForMode` to round only prices of
 * coin-margined pairs.
 */
export const parseRealPriceToDisplay = (price: Numeric | undefined, precision: number, mode?: string) =>
  convertPrice(price, precision, mode);
