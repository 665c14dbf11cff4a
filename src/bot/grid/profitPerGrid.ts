import type { GridRange } from '@/base/trade/gridLines';
import { ratioText } from '@/network/number/ratioText';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { GIRDV3SUPPORTMAXABILITY } from './count';
import { gridLevels } from './levels';

/**
 * What a purchase and the sale one line above it earn after fees, as a part of what was spent: the least and the most of
 * an arithmetic grid, the same everywhere in a geometric one.
 */
export const GridTradingCalcProfitPerGrid = (range: GridRange, fee: Numeric): SafeDecimal[] => {
  const levels = gridLevels(range)?.levels;
  if (!levels || levels.length > GIRDV3SUPPORTMAXABILITY) return [];
  const [kept, paid] = [new SafeDecimal(1).minus(fee), new SafeDecimal(1).plus(fee)];
  const earned = (lower?: SafeDecimal, upper?: SafeDecimal) =>
    lower && upper ? [upper.times(kept).div(lower).minus(paid)] : [];
  const highest = earned(levels[0], levels[1]);
  return range.gridType === 'arithmetic' ? [...earned(levels.at(-2), levels.at(-1)), ...highest] : highest;
};

const percentOf = (ratio: SafeDecimal) => ratioText(ratio, ratio.lessThan(0.0001) ? 4 : 2);

/** "0.3% – 0.8%"; empty where there is no grid. */
export const profitPerGridText = (ratios: readonly SafeDecimal[]): string =>
  ratios.map(percentOf).join(' – ');
