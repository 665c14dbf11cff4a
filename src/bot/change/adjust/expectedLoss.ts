import type { GridForm } from '@/bot/grid/gridForm';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { calcUserParamsAvgSellPrice as averageSalePrice, excessCoins, type RunningGrid } from './rangeLosses';

export interface ExpectedLoss {
  /** Amount sold immediately, in the base coin. */
  sold: string;
  /** Difference to a sale at the break-even price, in the quote coin. */
  amount: string;
  /** The loss includes coins that the new grid will sell later. */
  isOverall: boolean;
}

/**
 * Loss if the user gives a running grid a new range. The grid then sells the coins that it doesn't need immediately, and the others
 * later, at its average selling price. Later sales only count if they make a loss, too. `cost`: price per coin at which the grid
 * breaks even. Undefined if there is no loss, or if it is unknown.
 */
export const expectedLoss = (
  form: GridForm,
  { baseAmount, cost }: Pick<RunningGrid, 'baseAmount' | 'cost'>,
): ExpectedLoss | undefined => {
  const sold = excessCoins(form, baseAmount);
  if (!sold) return undefined;
  const immediateResult = new SafeDecimal(form.currentPrice).minus(cost).times(sold);
  const averageSale = averageSalePrice(form);
  if (averageSale?.lessThan(cost)) {
    const laterResult = new SafeDecimal(baseAmount).minus(sold).times(averageSale.minus(cost));
    const totalResult = immediateResult.plus(laterResult);
    if (totalResult.lessThan(0))
      return { sold: sold.toFixed(), amount: totalResult.abs().toFixed(), isOverall: true };
  }
  return immediateResult.lessThan(0)
    ? { sold: sold.toFixed(), amount: immediateResult.abs().toFixed(), isOverall: false }
    : undefined;
};
