import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { BBO_TAG, type BBOTier } from './bboTiers';

/** Order book level that determines the price of an order. */
export interface BookLevel {
  tier: BBOTier;
  /** The order follows price changes of its level until it is filled. */
  isChasing: boolean;
  /**
   * Price at which a chasing order stops following: the highest of a buy order, or the lowest of a sell order. Undefined for no
   * limit. Forms use the displayed price. For coin-margined pairs, `toTradedPosition` inverts it before the request.
   */
  farthest?: string;
}

/** A `BookLevel` in the format of requests. "BBO" stands for the best bid and offer. */
export interface BookOrder {
  tag: string;
  bbo_param: string;
  /** Whether a buy order takes its price from the bids, and a sell order from the asks. */
  bbo_same_side: boolean;
  /** `up_price` is the highest price of a buy order, `down_price` the lowest price of a sell order. */
  up_price?: string;
  down_price?: string;
}

export const bookOrderOf = ({ tier, isChasing, farthest }: BookLevel, side: CustomOrderSide): BookOrder => ({
  tag: isChasing ? BBO_TAG.CHASE : BBO_TAG.NORMAL,
  bbo_param: String(tier.level),
  bbo_same_side: tier.direction === 'sameDirection',
  ...(farthest && { [side === 'BUY' ? 'up_price' : 'down_price']: farthest }),
});

/** Input for an order that follows price changes of its level. */
export interface Chase {
  isOn: boolean;
  /** Maximum distance from the initial price. Unlimited if empty. */
  distance: string;
  unit: 'quote' | 'percent';
}

/** Last displayed price up to which a chasing order follows. Undefined if unlimited. */
export const chaseLimitOf = (
  { distance, unit }: Chase,
  side: CustomOrderSide,
  price: string,
  decimals: number,
): string | undefined => {
  if (distance === '') return undefined;
  const maxDistance = new SafeDecimal(distance).times(
    unit === 'percent' ? new SafeDecimal(price).div(100) : 1,
  );
  const limitPrice =
    side === 'BUY' ? new SafeDecimal(price).plus(maxDistance) : new SafeDecimal(price).minus(maxDistance);
  // If the limit would be 0 or less, the order keeps its initial price.
  return limitPrice.greaterThan(0)
    ? limitPrice.toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed()
    : price;
};
