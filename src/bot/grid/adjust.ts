import type { GridRange } from '@/base/trade/gridLines';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isPositive } from '../isPositive';
import { GIRDV3SUPPORTMAXABILITY } from './count';
import type { GridForm } from './gridForm';
import { findPriceIndexInArr, firstIndex, gridLevels } from './levels';
import { calculateOpenPositionCoinValue } from './spotGrid';

// A running grid that gets a new range keeps its coins, and may have to sell them for less than they have cost.

export interface RunningGrid {
  low: Numeric;
  /** How many lines it has now. */
  number: Numeric;
  baseAmount: Numeric;
  quoteAmount: Numeric;
  /** What each of its coins has cost. */
  cost: Numeric;
}

/** At which price the new grid would sell on average; nothing for what is no grid. */
export const calcUserParamsAvgSellPrice = (form: GridForm): SafeDecimal | undefined => {
  const [price, top] = [new SafeDecimal(form.currentPrice), new SafeDecimal(form.top)];
  if (price.greaterThanOrEqualTo(top)) return price;
  if (form.gridType === 'arithmetic') return top.plus(SafeDecimal.max(form.bottom, price)).div(2);
  const grid = gridLevels(form);
  if (!grid) return undefined;
  const { levels, sumBelow } = grid;
  // Nothing is sold at the lowest line.
  const first = Math.max(
    1,
    firstIndex(levels.length, (i) => levels[i]?.greaterThan(price) ?? true),
  );
  return new SafeDecimal(sumBelow.at(-1)).minus(sumBelow[first] ?? 0).div(levels.length - first);
};

export const sellPriceLessThanCost = (form: GridForm, { cost }: RunningGrid): boolean =>
  calcUserParamsAvgSellPrice(form)?.lessThan(cost) ?? false;

/** Whether it would sell coins at once, for less than they have cost. */
export const calcAcceptLosses = (form: GridForm, { baseAmount, cost }: RunningGrid): boolean => {
  const need = calculateOpenPositionCoinValue(form);
  return (
    need !== undefined &&
    new SafeDecimal(need.needBase).lessThan(baseAmount) &&
    new SafeDecimal(cost).greaterThan(form.currentPrice)
  );
};

/** Whether better parameters are worth proposing. */
export const calcAdviseParamExist = (form: GridForm, running: RunningGrid): boolean =>
  new SafeDecimal(form.bottom).lessThan(running.low) &&
  Number(running.number) !== GIRDV3SUPPORTMAXABILITY &&
  (calcAcceptLosses(form, running) || sellPriceLessThanCost(form, running));

/** What the bot holds, in the quote coin. */
export const heldInvestment = ({ baseAmount, quoteAmount }: RunningGrid, price: Numeric): string =>
  new SafeDecimal(baseAmount).times(price).plus(quoteAmount).toFixed();

interface StoppingGrid extends GridRange {
  perVolume: Numeric;
  baseAmount: Numeric;
  quoteAmount: Numeric;
  /** All that was invested, in the quote coin. */
  totalCost: Numeric;
}

/**
 * What a running grid will have earned in all, in the quote coin, when a stop at a price ends it: on the way there it
 * sells at each line above the latest price, or buys at each below. Nothing while the price isn't known.
 */
export const calcGridStopPNL = (grid: StoppingGrid, stop: Numeric, latest: Numeric): string | undefined => {
  const levels = gridLevels(grid)?.levels;
  if (!levels || !isPositive(latest) || !isPositive(stop)) return undefined;
  const at = findPriceIndexInArr(levels, latest);
  const isRising = new SafeDecimal(stop).greaterThan(latest);
  const passed = levels.filter((level, i) =>
    isRising ? i > at && level.lessThanOrEqualTo(stop) : i < at && level.greaterThanOrEqualTo(stop),
  );
  const traded = new SafeDecimal(grid.perVolume).times(isRising ? -1 : 1);
  const base = traded.times(passed.length).plus(grid.baseAmount);
  const spent = passed.reduce((sum, level) => sum.plus(level), new SafeDecimal(0)).times(traded);
  return base.times(stop).plus(grid.quoteAmount).minus(spent).minus(grid.totalCost).toFixed();
};
