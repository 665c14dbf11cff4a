import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { LeverageTier } from './allLeverageTiers';

interface Position {
  /** In the base coin; a sign doesn't matter. */
  quantity: Numeric;
  price: Numeric;
  margin: Numeric;
  isLong: boolean;
}

/** Where a margin is used up, but for the part of the position's value that must be left. */
export const priceWithoutMargin = (
  { quantity, price, margin, isLong }: Position,
  left: Numeric,
): SafeDecimal => {
  const sign = isLong ? 1 : -1;
  const size = new SafeDecimal(quantity).abs();
  return size
    .times(price)
    .minus(new SafeDecimal(margin).times(sign))
    .div(size.times(new SafeDecimal(1).minus(new SafeDecimal(left).times(sign))));
};

interface Held {
  leverageConfigs: readonly LeverageTier[];
  /** In the base coin; a sign doesn't matter. */
  position: Numeric;
  avgPrice: Numeric;
  side: 'long' | 'short';
  /** The money under it, and what it still has to pay of that. */
  assets: Numeric;
  otherSpending?: Numeric;
}

/** At which price a position has lost its money, but for what must be left of it; 0 where it can't, NaN while that isn't known. */
export const calcuLiquidationPrice = ({
  leverageConfigs,
  position,
  avgPrice,
  side,
  assets,
  otherSpending = 0,
}: Held): SafeDecimal => {
  const none = new SafeDecimal(0);
  const quantity = new SafeDecimal(position).abs();
  if (quantity.isZero()) return none;
  const own = new SafeDecimal(assets).minus(otherSpending);
  const isLong = side === 'long';
  const priceIn = ({ maintRate, deduction }: LeverageTier) =>
    priceWithoutMargin({ quantity, price: avgPrice, margin: own.plus(deduction), isLong }, maintRate);
  // From the smallest positions up: the first tier that holds its own result is the one.
  const tier =
    leverageConfigs.findLast((row) => priceIn(row).times(quantity).lessThanOrEqualTo(row.maxNotional)) ??
    leverageConfigs[0];
  const price = tier ? priceIn(tier) : new SafeDecimal(Number.NaN);
  return price.lessThan(0) ? none : price;
};
