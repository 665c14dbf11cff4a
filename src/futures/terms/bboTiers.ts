import type { OrderBook } from '@/market/depth/OrderBook';
import { isRecord } from '@/network/values';
import type { CustomOrderSide } from '@/order/terms';

// Limit orders whose price comes from a level of the order book. "BBO" stands for the best bid and offer.

/** `CHASE`: the price follows its level until the order is filled. `NORMAL`: it is set once. */
export const BBO_TAG = {
  CHASE: 'bbo_chase_order_book_with_level',
  NORMAL: 'bbo_order_book_with_level',
} as const;

export interface BBOTier {
  /** Side of the order book that the price is taken from. For a purchase, `counterparty` means the asks. */
  direction: 'counterparty' | 'sameDirection';
  /** 1 to 10, starting at the best price. */
  level: number;
}

export const PRESET_TIERS: readonly BBOTier[] = [
  { direction: 'counterparty', level: 1 },
  { direction: 'counterparty', level: 5 },
  { direction: 'sameDirection', level: 1 },
  { direction: 'sameDirection', level: 5 },
];

export const getBBOTierLabel = (
  { direction, level }: BBOTier,
  texts: Record<BBOTier['direction'], string>,
): string => `${texts[direction]} ${level}`;

export const isSameTier = (a: BBOTier, b: BBOTier): boolean =>
  a.direction === b.direction && a.level === b.level;

/** Price of an order book level. Undefined if the book has fewer levels. */
export const getBBOPrice = (
  side: CustomOrderSide,
  { direction, level }: BBOTier,
  { asks, bids }: OrderBook,
): number | undefined => {
  // A buy order trades with the asks, a sell order with the bids.
  const levels =
    side === 'BUY'
      ? { counterparty: asks, sameDirection: bids }
      : { counterparty: bids, sameDirection: asks };
  return levels[direction][level - 1]?.price;
};

export const isBBOChaseOrder = (tag: unknown): boolean => tag === BBO_TAG.CHASE;

/** Order book level that determines an order's price. Undefined for other orders. */
export const buildTierFromOrder = (order: unknown): BBOTier | undefined => {
  if (!isRecord(order)) return undefined;
  const level = Number(order.bbo_param);
  if (!(level >= 1 && level <= 10)) return undefined;
  return { direction: order.bbo_same_side === true ? 'sameDirection' : 'counterparty', level };
};
