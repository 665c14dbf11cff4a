import type { GridRange } from '@/base/trade/gridLines';
import { findPriceIndexInArr, gridLevels } from '@/bot/grid/levels';
import { GridTradingCalcProfitPerGrid } from '@/bot/grid/profitPerGrid';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** A grid without a direction, with the prices of the traded pair. */
export interface NeutralGrid extends GridRange {
  price: Numeric;
  /** What each of its orders trades, in the base coin. */
  perGridVol: Numeric;
  invest: Numeric;
  fee: Numeric;
  /** What its trades have earned, and how many there were. */
  profit: Numeric;
  trx: number;
  /** A coin-margined one is shown turned over. */
  mode?: string;
}

/** Before it has begun: it spreads most of its money over one order a line, but for the line at the price. */
export const getNoTrendPerGridVolume = (
  range: GridRange,
  { invest, leverage, price, fee }: Record<'invest' | 'leverage' | 'price' | 'fee', Numeric>,
): string => {
  const levels = gridLevels(range)?.levels;
  if (!levels) return '0';
  const at = findPriceIndexInArr(levels, price);
  const cost = levels.reduce((sum, level, i) => (i === at ? sum : sum.plus(level)), new SafeDecimal(0));
  return new SafeDecimal(invest)
    .times(leverage)
    .times(0.95)
    .div(cost)
    .times(new SafeDecimal(1).minus(fee))
    .toFixed();
};

/** What it will have earned after so many trades in all, and that as a part of its investment. */
export const getNoTrendTPProfit = (grid: NeutralGrid, trxInput: Numeric) => {
  const { price, perGridVol, invest, fee, gridType, trx } = grid;
  const [lowest, next] = gridLevels(grid)?.levels ?? [];
  const [geoProfit] = GridTradingCalcProfitPerGrid(grid, fee);
  const further = new SafeDecimal(trxInput).minus(trx);
  if (!lowest || !next || !geoProfit || !further.greaterThan(0)) return undefined;
  if (![price, perGridVol, invest].every(isPositive)) return undefined;
  const value = new SafeDecimal(price).times(perGridVol);
  const each =
    gridType === 'arithmetic'
      ? next.minus(lowest).times(perGridVol).minus(value.times(fee).times(2))
      : geoProfit.times(value);
  const profit = each.times(further).plus(grid.profit);
  return { profit: profit.toNumber(), ratio: profit.div(invest).toNumber() };
};

/** Between which prices it makes no trade: the lines next to the one at the price; nothing beyond an end. */
export const getNoTrendTPPriceRange = (grid: GridRange & Pick<NeutralGrid, 'price'>) => {
  const levels = gridLevels(grid)?.levels;
  if (!levels || !isPositive(grid.price)) return undefined;
  const [price, last] = [new SafeDecimal(grid.price), levels.length - 1];
  if (levels[0]?.greaterThan(price)) return { max: levels[1] };
  if (levels[last]?.lessThan(price)) return { min: levels[last - 1] };
  const at = findPriceIndexInArr(levels, price);
  return { min: levels[Math.max(0, at - 1)], max: levels[at + 1] };
};
