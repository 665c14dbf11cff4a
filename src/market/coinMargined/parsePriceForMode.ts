import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * A price as the user thinks of it. Coin-margined pairs are traded at 1 ÷ that price, so theirs is turned back, cut to the
 * decimals of the pair that is shown; all others stay as they are.
 */
export const parsePriceForMode = <Price extends string | number | undefined>(
  price: Price,
  shownPair?: { precision?: number },
  mode?: string,
): Price | string => {
  if (!price || mode !== GridFuturesMode.coin_m || shownPair?.precision === undefined) return price;
  const traded = new SafeDecimal(price);
  if (traded.isZero()) return price;
  return new SafeDecimal(1)
    .div(traded)
    .toDecimalPlaces(shownPair.precision, SafeDecimal.ROUND_DOWN)
    .toFixed();
};
