import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Converts a traded price into the displayed one: 1 ÷ price for coin-margined pairs, rounded to the decimals of `displayedPair`.
 * Other prices are returned unchanged, as are those of pairs without a known precision.
 */
export const parsePriceForMode = <Price extends string | number | undefined>(
  price: Price,
  displayedPair?: { precision?: number },
  mode?: string,
): Price | string => {
  if (!price || mode !== GridFuturesMode.coin_m || displayedPair?.precision === undefined) return price;
  const traded = new SafeDecimal(price);
  if (traded.isZero()) return price;
  return new SafeDecimal(1)
    .div(traded)
    .toDecimalPlaces(displayedPair.precision, SafeDecimal.ROUND_HALF_UP)
    .toFixed();
};
