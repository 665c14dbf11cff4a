import type { GridForm } from '@/bot/grid/gridForm';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { calcUserParamsAvgSellPrice, type RunningGrid, soldAtOnce } from './rangeLosses';

export interface ExpectedLoss {
  /** What is sold at once, in the base coin. */
  sold: string;
  /** What is lost, in the quote coin. */
  amount: string;
  /** Counts all of the bot's coins, sold at once or by the new grid, and not only those that are sold at once. */
  isOverall: boolean;
}

/**
 * What a new range would lose: coins that it has no use for are sold at once, the others later, at its average price. Nothing
 * where it loses nothing, or isn't known.
 */
export const expectedLoss = (
  form: GridForm,
  { baseAmount, cost }: Pick<RunningGrid, 'baseAmount' | 'cost'>,
): ExpectedLoss | undefined => {
  const sold = soldAtOnce(form, baseAmount);
  if (!sold) return undefined;
  const now = new SafeDecimal(form.currentPrice).minus(cost).times(sold);
  const averageSale = calcUserParamsAvgSellPrice(form);
  if (averageSale?.lessThan(cost)) {
    const later = new SafeDecimal(baseAmount).minus(sold).times(averageSale.minus(cost));
    const all = now.plus(later);
    if (all.lessThan(0)) return { sold: sold.toFixed(), amount: all.abs().toFixed(), isOverall: true };
  }
  return now.lessThan(0)
    ? { sold: sold.toFixed(), amount: now.abs().toFixed(), isOverall: false }
    : undefined;
};
