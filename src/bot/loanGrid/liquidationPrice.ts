import type { GridRange } from '@/base/trade/gridLines';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { type LiquidationPrice, toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { findPriceIndexInArr, firstIndex, gridLevels } from '@/bot/grid/levels';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Loan {
  price: Numeric;
  perVolume: Numeric;
  /** In the quote coin for a long grid, in the base coin for all others. */
  borrowed: Numeric;
  trend: string;
  /** The part of what the bot holds that its debt may reach. */
  liquidationBar?: Numeric;
  baseMargin?: Numeric;
  quoteMargin?: Numeric;
}

/**
 * The price at which a grid's debt is as large as what it may owe. Every line that the price passes changes what the grid
 * holds, so the part of the range is looked up first, by the sums that are kept with it.
 */
export const calculateLiquidationPrice = (range: GridRange, loan: Loan): LiquidationPrice => {
  const grid = gridLevels(range);
  const { price, perVolume, trend, baseMargin = 0, quoteMargin = 0 } = loan;
  const volume = new SafeDecimal(perVolume);
  const debt = new SafeDecimal(loan.borrowed).div(Number(loan.liquidationBar) || 1);
  if (!grid || !volume.greaterThan(0) || debt.isNaN() || !new SafeDecimal(price).greaterThan(0))
    return 'unknown';
  if (!debt.greaterThan(0)) return 'never';
  const { levels, sumBelow } = grid;
  const last = levels.length - 1;
  const at = findPriceIndexInArr(levels, price);
  const baseAt = (line: number) => volume.times(last - line).plus(baseMargin);

  if (trend === GridFuturesTrend.long) {
    const quoteAt = (line: number) => volume.times(sumBelow[line] ?? 0).plus(quoteMargin);
    const line = firstIndex(at, (i) =>
      baseAt(i)
        .times(levels[i] ?? 0)
        .plus(quoteAt(i))
        .greaterThanOrEqualTo(debt),
    );
    const [base, missing] = [baseAt(line), debt.minus(quoteAt(line))];
    return toLiquidationPrice(base.isZero() ? 0 : missing.div(base));
  }

  // The line at the price has no order: nothing was sold there.
  const quoteAt = (line: number) =>
    volume.times(new SafeDecimal(sumBelow[line + 1] ?? 0).minus(levels[at] ?? 0)).plus(quoteMargin);
  const passed = firstIndex(last - at, (i) => {
    const line = at + i;
    return debt
      .minus(baseAt(line))
      .times(levels[line + 1] ?? 0)
      .greaterThanOrEqualTo(quoteAt(line));
  });
  const owed = debt.minus(baseAt(at + passed));
  return toLiquidationPrice(owed.isZero() ? 0 : quoteAt(at + passed).div(owed));
};
