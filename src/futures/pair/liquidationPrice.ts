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
 * Liquidation price of a long and a short position of one pair that share a balance. 0 if there is no such price.
 *
 * The profit of one offsets the loss of the other, so usually only a price move against the larger one leads to a liquidation. If
 * both have nearly the same size, only a rising price does: the profits cancel out, but the maintenance margins grow.
 */
const priceOfBoth = (position: Leg, opposite: Leg, balance: SafeDecimal, tiers: Tiers): SafeDecimal => {
  const entryValue = position.size.times(position.price).plus(opposite.size.times(opposite.price));
  const uncoveredValue = entryValue.minus(balance);
  if (uncoveredValue.isNaN() || !tiers.length) return new SafeDecimal(Number.NaN);

  const isIn = (tier: LeverageTier, { size }: Leg, price: SafeDecimal) =>
    tierAt(tiers, size.abs().times(price)) === tier;
  // At the liquidation price, balance and profits equal the maintenance margins. Each sum has one term for each position:
  //   balance + sum(size × (price − entry price)) = sum(|size| × price × rate − deduction)
  // Solved for the price:
  //   price = (sum(size × entry price) − balance − sum(deduction)) / sum(size − |size| × rate)
  const priceInTiers = (positionTier: LeverageTier, oppositeTier: LeverageTier) => {
    const divisor = position.size
      .plus(opposite.size)
      .minus(position.size.abs().times(positionTier.maintRate))
      .minus(opposite.size.abs().times(oppositeTier.maintRate));
    if (divisor.isZero()) return undefined;
    const price = uncoveredValue.minus(positionTier.deduction).minus(oppositeTier.deduction).div(divisor);
    const isValid =
      price.greaterThan(0) && isIn(positionTier, position, price) && isIn(oppositeTier, opposite, price);
    return isValid ? price : undefined;
  };
  // Rate and deduction depend on the tier, and the tier on the position's value at the price that is searched. So this tries each
  // pair of tiers, and keeps the prices at which both positions are in these tiers.
  const prices = tiers
    .flatMap((positionTier) => tiers.map((oppositeTier) => priceInTiers(positionTier, oppositeTier)))
    .filter((price) => price !== undefined);

  // Of several solutions, returns the one nearest to the entry price.
  const distance = (price: SafeDecimal) => price.minus(position.price).abs();
  const [first = new SafeDecimal(0), ...others] = prices;
  return others.reduce(
    (nearest, price) => (distance(price).lessThan(distance(nearest)) ? price : nearest),
    first,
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
