import { GIRDV3SUPPORTMAXABILITY as maxGridLevels } from '@/bot/grid/count';
import type { GridForm } from '@/bot/grid/gridForm';
import { initialFundsOf } from '@/bot/grid/initialFunds';
import { firstIndex, gridLevels } from '@/bot/grid/levels';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Losses of a running grid that gets a new range: it keeps its coins, and may have to sell them below cost.

export interface RunningGrid {
  /** Current lower limit of the range. */
  low: Numeric;
  /** Current number of levels. */
  number: Numeric;
  baseAmount: Numeric;
  quoteAmount: Numeric;
  /** Price below which the grid sells its coins at a loss. */
  cost: Numeric;
}

/** Average selling price of the new grid. Undefined for an invalid grid. */
export const calcUserParamsAvgSellPrice = (form: GridForm): SafeDecimal | undefined => {
  const [price, top] = [new SafeDecimal(form.currentPrice), new SafeDecimal(form.top)];
  // Above its range, a grid holds no coins: it sells all of them at the current price.
  if (price.greaterThanOrEqualTo(top)) return price;
  // With equal steps, the average is the middle of the range in which the grid sells.
  if (form.gridType === 'arithmetic') return top.plus(SafeDecimal.max(form.bottom, price)).div(2);
  const grid = gridLevels(form);
  if (!grid) return undefined;
  const { levels, sumBelow } = grid;
  // The lowest level only buys.
  const firstSaleIndex = Math.max(
    1,
    firstIndex(levels.length, (i) => levels[i]?.greaterThan(price) ?? true),
  );
  // The last entry of `sumBelow` is the sum of all levels.
  return new SafeDecimal(orNaN(sumBelow.at(-1)))
    .minus(orNaN(sumBelow[firstSaleIndex]))
    .div(levels.length - firstSaleIndex);
};

/** Whether the new grid would, on average, sell its coins below cost. */
const sellPriceLessThanCost = (form: GridForm, { cost }: RunningGrid): boolean =>
  calcUserParamsAvgSellPrice(form)?.lessThan(cost) ?? false;

/** Coins that the new grid doesn't need. Undefined for an invalid grid. */
export const excessCoins = (form: GridForm, baseAmount: Numeric): SafeDecimal | undefined => {
  const opening = initialFundsOf(form);
  return opening && SafeDecimal.max(0, new SafeDecimal(baseAmount).minus(opening.coins));
};

/** Whether the user has to accept an immediate loss: the new grid sells the coins that it doesn't need, below their cost. */
export const calcAcceptLosses = (form: GridForm, { baseAmount, cost }: RunningGrid): boolean =>
  (excessCoins(form, baseAmount)?.greaterThan(0) ?? false) &&
  new SafeDecimal(cost).greaterThan(form.currentPrice);

/**
 * Whether to advise the user to keep the current lower limit, because the new range has a lower one and causes a loss. A grid with a
 * lower limit needs fewer coins at the start, as it reserves money for purchases further down. It sells the other coins at once, and
 * can sell the remaining ones at lower prices.
 */
export const calcAdviseParamExist = (form: GridForm, runningGrid: RunningGrid): boolean => {
  // Market makers get no advice. Usually, only they can have so many levels.
  const isOfMarketMaker = Number(runningGrid.number) === maxGridLevels;
  if (isOfMarketMaker) return false;
  const isLower = new SafeDecimal(form.bottom).lessThan(runningGrid.low);
  return isLower && (calcAcceptLosses(form, runningGrid) || sellPriceLessThanCost(form, runningGrid));
};
