import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { LeverageTier } from './allLeverageTiers';

interface Position {
  /** In the base coin. The sign is ignored. */
  quantity: Numeric;
  /** Entry price. */
  price: Numeric;
  /** In the quote coin, like all balances and costs below. */
  margin: Numeric;
  isLong: boolean;
}

/** Price at which the remaining margin equals the maintenance margin, which is a fraction of the position value. */
export const priceAtMaintenanceMargin = (
  { quantity, price, margin, isLong }: Position,
  maintenanceRate: Numeric,
): SafeDecimal => {
  const sign = isLong ? 1 : -1;
  const size = new SafeDecimal(quantity).abs();
  // Solves "margin + profit = size × price × maintenance rate" for the price.
  return size
    .times(price)
    .minus(new SafeDecimal(margin).times(sign))
    .div(size.times(new SafeDecimal(1).minus(new SafeDecimal(maintenanceRate).times(sign))));
};

interface LiquidationParams {
  /** From the largest `maxNotional` to the smallest. */
  leverageConfigs: readonly LeverageTier[];
  /** In the base coin. The sign is ignored. */
  position: Numeric;
  avgPrice: Numeric;
  side: 'long' | 'short';
  /** Balance that covers the position. */
  assets: Numeric;
  /** Costs to be deducted from `assets`. */
  otherSpending?: Numeric;
  /** Position in the opposite direction that shares the balance. Its profit offsets losses. */
  opposite?: { quantity: Numeric; avgPrice: Numeric };
}

/** From the largest `maxNotional` to the smallest. */
type Tiers = readonly LeverageTier[];
const tierAt = (tiers: Tiers, value: SafeDecimal) =>
  tiers.findLast(({ maxNotional }) => value.lessThanOrEqualTo(maxNotional)) ?? tiers[0];

interface Leg {
  /** Negative for short positions. */
  size: SafeDecimal;
  price: Numeric;
}

/**
 * Liquidation price of a long and a short position of one pair that share a balance. The profit of one offsets the loss of the
 * other, so usually only a price move against the larger one leads to a liquidation. If both are nearly equal, a rising price does,
 * as the maintenance margins grow with it. 0 if there is no such price.
 */
const priceOfBoth = (position: Leg, opposite: Leg, balance: SafeDecimal, tiers: Tiers): SafeDecimal => {
  const cost = position.size.times(position.price).plus(opposite.size.times(opposite.price)).minus(balance);
  if (cost.isNaN() || !tiers.length) return new SafeDecimal(Number.NaN);
  const isIn = (tier: LeverageTier, { size }: Leg, price: SafeDecimal) =>
    tierAt(tiers, size.abs().times(price)) === tier;
  const distance = (price: SafeDecimal) => price.minus(position.price).abs();
  // The maintenance margin of a position depends on its tier, and the tier on its value at the price that is searched. So this
  // solves the equation for each pair of tiers, and keeps the prices at which both positions are in these tiers.
  return (
    tiers
      .flatMap((positionTier) =>
        tiers.flatMap((oppositeTier) => {
          const netSize = position.size
            .plus(opposite.size)
            .minus(position.size.abs().times(positionTier.maintRate))
            .minus(opposite.size.abs().times(oppositeTier.maintRate));
          if (netSize.isZero()) return [];
          // Solves "balance + profits = maintenance margins". The margin of each side is its value × rate − deduction.
          const price = cost.minus(positionTier.deduction).minus(oppositeTier.deduction).div(netSize);
          const isValid =
            price.greaterThan(0) &&
            isIn(positionTier, position, price) &&
            isIn(oppositeTier, opposite, price);
          return isValid ? [price] : [];
        }),
      )
      // Of several solutions, returns the one nearest to the entry price.
      .reduce(
        (nearest, price) =>
          nearest.isZero() || distance(price).lessThan(distance(nearest)) ? price : nearest,
        new SafeDecimal(0),
      )
  );
};

/** Liquidation price of a position. 0 if it can't be liquidated, NaN while a value is unknown. */
export const calcuLiquidationPrice = ({
  leverageConfigs,
  position,
  avgPrice,
  side,
  assets,
  otherSpending = 0,
  opposite,
}: LiquidationParams): SafeDecimal => {
  const none = new SafeDecimal(0);
  const quantity = new SafeDecimal(position).abs();
  if (quantity.isZero()) return none;
  const availableMargin = new SafeDecimal(assets).minus(otherSpending);
  const isLong = side === 'long';
  if (opposite) {
    const oppositeQuantity = new SafeDecimal(opposite.quantity).abs();
    return priceOfBoth(
      { size: isLong ? quantity : quantity.negated(), price: avgPrice },
      { size: isLong ? oppositeQuantity.negated() : oppositeQuantity, price: opposite.avgPrice },
      availableMargin,
      leverageConfigs,
    );
  }
  // The deduction lowers the maintenance margin, which has the same effect as additional margin.
  const priceIn = ({ maintRate, deduction }: LeverageTier) =>
    priceAtMaintenanceMargin(
      { quantity, price: avgPrice, margin: availableMargin.plus(deduction), isLong },
      maintRate,
    );
  // The price depends on the tier, and the tier on the position's value at that price. So this calculates the price for each tier,
  // from the smallest positions up, and takes the first tier whose limit covers the value.
  const tier =
    leverageConfigs.findLast((row) => priceIn(row).times(quantity).lessThanOrEqualTo(row.maxNotional)) ??
    leverageConfigs[0];
  const price = tier ? priceIn(tier) : new SafeDecimal(Number.NaN);
  return price.lessThan(0) ? none : price;
};
