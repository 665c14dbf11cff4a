import type { OrderBook } from '@/market/depth/OrderBook';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Step {
  isBuying: boolean;
  /** How far from the best price it may trade, as a part of that. */
  slippage: Numeric;
  /** What is still to be traded, in the base coin. */
  left: Numeric;
}

const inWords = (seconds: number): string => {
  if (seconds <= 60) return `${seconds}s`;
  return seconds <= 3600 ? `${Math.ceil(seconds / 60)}min` : `${Math.ceil(seconds / 3600)}h`;
};

/**
 * About how long a step at the market takes that finds its part of the book filled up again each second; nothing where it
 * stands still, or has no limit.
 */
export const fillTimeOf = (
  { isBuying, slippage, left }: Step,
  { asks, bids }: OrderBook,
): string | undefined => {
  const levels = isBuying ? asks : bids;
  const best = levels[0]?.price;
  if (!best || !(Number(slippage) > 0) || !(Number(left) > 0)) return undefined;
  const way = new SafeDecimal(best).times(slippage);
  const last = isBuying ? way.plus(best) : new SafeDecimal(best).minus(way);
  const inReach = levels.filter(({ price }) =>
    isBuying ? last.greaterThanOrEqualTo(price) : last.lessThanOrEqualTo(price),
  );
  const offered = inReach.reduce((sum, { quantity }) => sum.plus(quantity), new SafeDecimal(0));
  return offered.isZero() ? undefined : inWords(new SafeDecimal(left).div(offered).ceil().toNumber());
};
