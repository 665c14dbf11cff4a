import { BBO_TAG, type BBOTier } from '../terms/bboTiers';
import type { CustomOrderSide } from '../terms/orders';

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
