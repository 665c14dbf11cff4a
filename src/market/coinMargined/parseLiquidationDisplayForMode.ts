import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';

interface Liquidation {
  mode?: string;
  /** Liquidation prices above and below the current price, not yet inverted for coin-margined pairs. 0 if there is none. */
  liquidationUp?: Numeric;
  liquidationDown?: Numeric;
  /** Decimals of the displayed prices. Required for coin-margined pairs, whose prices would otherwise be whole numbers. */
  precision?: number;
}

const { ROUND_CEIL, ROUND_DOWN, ROUND_FLOOR } = SafeDecimal;

const invert = (price: Numeric | undefined, precision: number, rounding: Rounding): string => {
  if (price === undefined || price === '') return '';
  const exact = new SafeDecimal(price);
  return exact.isZero() ? '0' : new SafeDecimal(1).div(exact).toDecimalPlaces(precision, rounding).toFixed();
};

/**
 * Liquidation prices as displayed, empty if unknown. Rounded towards each other, so that the displayed range is safe. Prices of
 * coin-margined pairs are inverted, so that the upper one becomes the lower one.
 */
export const parseLiquidationDisplayForMode = (liquidation: Liquidation): Record<'up' | 'down', string> => {
  const { mode, liquidationUp, liquidationDown, precision = 0 } = liquidation;
  if (mode === GridFuturesMode.coin_m)
    return {
      up: invert(liquidationDown, precision, ROUND_FLOOR),
      down: invert(liquidationUp, precision, ROUND_CEIL),
    };
  // A precision of 0 counts as missing: up to 10 decimals are shown.
  const format = (price: Numeric | undefined, rounding: Rounding) =>
    NumberCommonUtils.formatterDecimalToStr(price, precision || 10, rounding);
  return { up: format(liquidationUp, ROUND_DOWN), down: format(liquidationDown, ROUND_CEIL) };
};
