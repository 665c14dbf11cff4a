import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { BBO_TAG, type BBOTier } from './bboTiers';

/** The level of the order book that gives an order its price. */
export interface BookLevel {
  tier: BBOTier;
  /** The order takes each new price of its level while it waits. */
  isChasing: boolean;
  /** The last price that it may take: the pair's own. */
  farthest?: string;
}

/** The same in a request. */
export interface BookOrder {
  tag: string;
  bbo_param: string;
  bbo_same_side: boolean;
  /** How far the order follows the book: a purchase up, a sale down. */
  up_price?: string;
  down_price?: string;
}

export const bookOrderOf = ({ tier, isChasing, farthest }: BookLevel, side: CustomOrderSide): BookOrder => ({
  tag: isChasing ? BBO_TAG.CHASE : BBO_TAG.NORMAL,
  bbo_param: String(tier.level),
  bbo_same_side: tier.direction === 'sameDirection',
  ...(farthest && { [side === 'BUY' ? 'up_price' : 'down_price']: farthest }),
});

/** What a form says of an order that takes each new price of its level while it waits. */
export interface Chase {
  isOn: boolean;
  /** How far from its first price; empty for any distance. */
  distance: string;
  unit: 'quote' | 'percent';
}

/** The last price that a chasing order may take, as the user sees prices; nothing where it may take any. */
export const farthestOf = (
  { distance, unit }: Chase,
  side: CustomOrderSide,
  price: string,
  decimals: number,
): string | undefined => {
  if (distance === '') return undefined;
  const way = new SafeDecimal(distance).times(unit === 'percent' ? new SafeDecimal(price).div(100) : 1);
  const end = side === 'BUY' ? new SafeDecimal(price).plus(way) : new SafeDecimal(price).minus(way);
  // No price is as low as that: the order stays where it is.
  return end.greaterThan(0) ? end.toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN).toFixed() : price;
};
