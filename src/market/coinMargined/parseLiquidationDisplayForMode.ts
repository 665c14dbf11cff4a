import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';

interface Liquidation {
  mode?: string;
  /** Above and below the price at which the pair is traded; 0 where there is none. */
  liquidationUp?: Numeric;
  liquidationDown?: Numeric;
  precision?: number;
}

const { ROUND_CEIL, ROUND_DOWN, ROUND_FLOOR } = SafeDecimal;

const invert = (price: Numeric | undefined, precision: number, rounding: Rounding): string => {
  if (price === undefined || price === '') return '';
  const exact = new SafeDecimal(price);
  return exact.isZero() ? '0' : new SafeDecimal(1).div(exact).toDecimalPlaces(precision, rounding).toFixed();
};

/**
 * Between which prices a position is safe, as they are shown: empty while that isn't known. Both are rounded towards each
 * other, for what is shown as safe has to be. Of a coin-margined pair they change places.
 */
export const parseLiquidationDisplayForMode = (asked: Liquidation): Record<'up' | 'down', string> => {
  const { mode, liquidationUp, liquidationDown, precision = 0 } = asked;
  if (mode === GridFuturesMode.coin_m)
    return {
      up: invert(liquidationDown, precision, ROUND_FLOOR),
      down: invert(liquidationUp, precision, ROUND_CEIL),
    };
  const cut = (price: Numeric | undefined, rounding: Rounding) =>
    NumberCommonUtils.formatterDecimalToStr(price, precision || 10, rounding);
  return { up: cut(liquidationUp, ROUND_DOWN), down: cut(liquidationDown, ROUND_CEIL) };
};
