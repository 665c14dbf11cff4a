import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { LeverageTier } from './leverageTiers';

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

/** At which price a position has lost its money, but for what must be left of it; 0 where it can't. */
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
  const sign = side === 'long' ? 1 : -1;
  const value = quantity.times(avgPrice);
  const margin = new SafeDecimal(assets).minus(otherSpending);
  const priceIn = ({ maintRate, deduction }: LeverageTier) =>
    value
      .minus(margin.plus(deduction).times(sign))
      .div(quantity.times(new SafeDecimal(1).minus(new SafeDecimal(maintRate).times(sign))));
  // From the smallest positions up: the first tier that holds its own result is the one.
  const tier =
    leverageConfigs.findLast((row) => priceIn(row).times(quantity).lessThanOrEqualTo(row.maxNotional)) ??
    leverageConfigs[0];
  const price = tier ? priceIn(tier) : none;
  return price.greaterThan(0) ? price : none;
};
