import type { GridRange } from '@/base/trade/gridLines';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { GIRDV3SUPPORTMAXABILITY as maxGridLevels } from './count';
import { gridLevels } from './levels';

/**
 * Profit of a purchase and the sale one level above, after fees, as a fraction of the purchase. `fee`: fraction per trade.
 * Arithmetic grids have two values, the lowest and the highest; geometric ones the same everywhere. Empty for an invalid grid,
 * or one with too many levels.
 */
export const GridTradingCalcProfitPerGrid = (range: GridRange, fee: Numeric): SafeDecimal[] => {
  const levels = gridLevels(range)?.levels;
  if (!levels || levels.length > maxGridLevels) return [];
  const [afterSaleFee, withPurchaseFee] = [new SafeDecimal(1).minus(fee), new SafeDecimal(1).plus(fee)];
  const profitBetween = (lower?: SafeDecimal, upper?: SafeDecimal) =>
    lower && upper ? [upper.times(afterSaleFee).div(lower).minus(withPurchaseFee)] : [];
  const highest = profitBetween(levels[0], levels[1]);
  return range.gridType === 'arithmetic'
    ? [...profitBetween(levels.at(-2), levels.at(-1)), ...highest]
    : highest;
};

const percentOf = (ratio: SafeDecimal) => ratioText(ratio, ratio.lessThan(0.0001) ? 4 : 2);

/** Such as "0.3% – 0.8%". Empty for an invalid grid. */
export const profitPerGridText = (ratios: readonly SafeDecimal[]): string =>
  ratios.map(percentOf).join(' – ');
