import type { OrderBook } from '@/market/depth/OrderBook';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The part of a market order that isn't filled yet. */
interface RemainingOrder {
  isBuying: boolean;
  /** Maximum distance from the best price, as a fraction of it. */
  slippage: Numeric;
  /** Remaining quantity in the base coin. */
  left: Numeric;
}

const formatDuration = (seconds: number): string => {
  if (seconds <= 60) return `${seconds}s`;
  return seconds <= 3600 ? `${Math.ceil(seconds / 60)}min` : `${Math.ceil(seconds / 3600)}h`;
};

/**
 * Estimated duration of a market order that is filled in steps, if the order book refills every second. Undefined without a
 * slippage limit or without orders within it.
 */
export const estimateFillTime = (
  { isBuying, slippage, left }: RemainingOrder,
  { asks, bids }: OrderBook,
): string | undefined => {
  const levels = isBuying ? asks : bids;
  const best = levels[0]?.price;
  if (!best || !(Number(slippage) > 0) || !(Number(left) > 0)) return undefined;
  const maxDistance = new SafeDecimal(best).times(slippage);
  const limitPrice = isBuying ? maxDistance.plus(best) : new SafeDecimal(best).minus(maxDistance);
  const withinSlippage = levels.filter(({ price }) =>
    isBuying ? limitPrice.greaterThanOrEqualTo(price) : limitPrice.lessThanOrEqualTo(price),
  );
  const availableQuantity = withinSlippage.reduce(
    (sum, { quantity }) => sum.plus(quantity),
    new SafeDecimal(0),
  );
  return availableQuantity.isZero()
    ? undefined
    : formatDuration(new SafeDecimal(left).div(availableQuantity).ceil().toNumber());
};
