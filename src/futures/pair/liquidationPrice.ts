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
  /** What is held of the pair the other way round, on the same money: it gains where this one loses. */
  opposite?: { quantity: Numeric; avgPrice: Numeric };
}

type Tiers = readonly LeverageTier[];
const tierAt = (tiers: Tiers, value: SafeDecimal) =>
  tiers.findLast(({ maxNotional }) => value.lessThanOrEqualTo(maxNotional)) ?? tiers[0];

interface Leg {
  /** Below 0 for a short position. */
  size: SafeDecimal;
  price: Numeric;
}

/**
 * Where two positions of one pair, a long and a short, have lost the money under both. The larger one decides on which side that
 * is; of two nearly as large, whatever must be left of them grows with the price. 0 where it can't be.
 */
const priceOfBoth = (own: Leg, other: Leg, money: SafeDecimal, tiers: Tiers): SafeDecimal => {
  const cost = own.size.times(own.price).plus(other.size.times(other.price)).minus(money);
  if (cost.isNaN() || !tiers.length) return new SafeDecimal(Number.NaN);
  const isIn = (tier: LeverageTier, { size }: Leg, price: SafeDecimal) =>
    tierAt(tiers, size.abs().times(price)) === tier;
  const away = (price: SafeDecimal) => price.minus(own.price).abs();
  return tiers
    .flatMap((ownTier) =>
      tiers.flatMap((otherTier) => {
        const moving = own.size
          .plus(other.size)
          .minus(own.size.abs().times(ownTier.maintRate))
          .minus(other.size.abs().times(otherTier.maintRate));
        if (moving.isZero()) return [];
        const price = cost.minus(ownTier.deduction).minus(otherTier.deduction).div(moving);
        return price.greaterThan(0) && isIn(ownTier, own, price) && isIn(otherTier, other, price)
          ? [price]
          : [];
      }),
    )
    .reduce(
      (first, price) => (first.isZero() || away(price).lessThan(away(first)) ? price : first),
      new SafeDecimal(0),
    );
};

/**
 * At which price a position has lost its money, but for what must be left of it; 0 where it can't, NaN while that isn't known.
 */
export const calcuLiquidationPrice = ({
  leverageConfigs,
  position,
  avgPrice,
  side,
  assets,
  otherSpending = 0,
  opposite,
}: Held): SafeDecimal => {
  const none = new SafeDecimal(0);
  const quantity = new SafeDecimal(position).abs();
  if (quantity.isZero()) return none;
  const own = new SafeDecimal(assets).minus(otherSpending);
  const isLong = side === 'long';
  if (opposite) {
    const [size, beside] = [quantity, new SafeDecimal(opposite.quantity).abs()];
    const [one, other] = isLong ? [size, beside.negated()] : [size.negated(), beside];
    return priceOfBoth(
      { size: one, price: avgPrice },
      { size: other, price: opposite.avgPrice },
      own,
      leverageConfigs,
    );
  }
  const priceIn = ({ maintRate, deduction }: LeverageTier) =>
    priceWithoutMargin({ quantity, price: avgPrice, margin: own.plus(deduction), isLong }, maintRate);
  // From the smallest positions up: the first tier that holds its own result is the one.
  const tier =
    leverageConfigs.findLast((row) => priceIn(row).times(quantity).lessThanOrEqualTo(row.maxNotional)) ??
    leverageConfigs[0];
  const price = tier ? priceIn(tier) : new SafeDecimal(Number.NaN);
  return price.lessThan(0) ? none : price;
};
