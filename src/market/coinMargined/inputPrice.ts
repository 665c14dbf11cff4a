import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Prices that cross between the user and the servers. Coin-margined pairs are traded at 1 ÷ the price that the user knows.

/** For a pair that doesn't tell its smallest step. */
const mostDecimals = 16;

/**
 * With how many decimals a pair is traded. `precision` doesn't tell that of coin-margined ones: it is meant for the price
 * that is shown, and would cut 1 ÷ 67,000 to 0.
 */
export const tradedDecimals = (symbol?: Pick<ExchangeSymbol, 'limit'>): number =>
  new SafeDecimal(symbol?.limit?.price?.min ?? 0).decimalPlaces() || mostDecimals;

/** With so many decimals as the side has that the price goes to. */
const cross = (price: Numeric | undefined, precision: number, mode?: string) => {
  const given = new SafeDecimal(orNaN(price));
  if (!given.greaterThan(0)) return undefined;
  const crossed = mode === GridFuturesMode.coin_m ? new SafeDecimal(1).div(given) : given;
  return crossed.toDecimalPlaces(precision, SafeDecimal.ROUND_HALF_UP).toFixed();
};

/**
 * A typed price as its pair is traded; nothing for what is no price. With the pair's own decimals, and not fewer: each one
 * that is missing moves the price.
 */
export const parseInputPriceToReal = (price: Numeric | undefined, precision: number, mode?: string) =>
  cross(price, precision, mode);

/** A price of the traded pair as the user knows it. */
export const parseRealPriceToDisplay = (price: Numeric | undefined, precision: number, mode?: string) =>
  cross(price, precision, mode);
