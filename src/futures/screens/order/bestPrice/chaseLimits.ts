import type { OrderBook } from '@/market/depth/OrderBook';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { BBOTier } from '../../../terms/bboTiers';
import type { CustomOrderSide } from '../../../terms/orders';

// All prices are the user's: those of coin-margined pairs are turned round with the rest of their order.

/** How far a chasing order may follow the book: so much money, or a percentage. */
export type ChaseDistanceType = 'USDT' | 'PERCENT';

export interface Chase {
  tier: BBOTier;
  chaseDistanceType: ChaseDistanceType;
  /** Empty while there is no limit. */
  chaseDistanceValue: string;
}

/** The price of a level for an order of that side; nothing where the book isn't as deep. */
export const getBBOPrice = (
  side: CustomOrderSide,
  { direction, level }: BBOTier,
  { asks, bids }: OrderBook,
): number | undefined => {
  const levels = (side === 'BUY') === (direction === 'counterparty') ? asks : bids;
  return levels[level - 1]?.price;
};

/** The highest price of a chasing purchase, and the lowest of a chasing sale. */
export const chaseLimitsOf = (
  { tier, chaseDistanceType, chaseDistanceValue }: Chase,
  book: OrderBook,
  precision: number,
): { highBuyPrice?: string; lowSellPrice?: string } => {
  if (chaseDistanceValue === '') return {};
  const [buy, sell] = [getBBOPrice('BUY', tier, book), getBBOPrice('SELL', tier, book)];
  // Half a book says nothing of what is far.
  const distance = buy === undefined || sell === undefined ? 0 : chaseDistanceValue;
  const limit = (price: number | undefined, sign: 1 | -1) => {
    if (price === undefined) return undefined;
    const way = chaseDistanceType === 'USDT' ? distance : new SafeDecimal(price).times(distance).div(100);
    const moved = new SafeDecimal(way).times(sign).plus(price);
    return (moved.greaterThan(0) ? moved : new SafeDecimal(price))
      .toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN)
      .toFixed();
  };
  return { highBuyPrice: limit(buy, 1), lowSellPrice: limit(sell, -1) };
};
