import type { CustomOrderSide } from '@/futures/terms/orders';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

export interface Sized {
  side: CustomOrderSide;
  /** Nothing for an order at the market's price. */
  price?: Numeric;
  amount: Numeric;
}

/** What an order buys or sells and what that comes to, at its own price or else at the latest one. */
export const sizeAt = ({ side, price, amount }: Sized, latest: Numeric | undefined) => {
  const rate = Number(price ?? latest);
  const typed = new SafeDecimal(amount || 0);
  if (!(rate > 0)) return undefined;
  const isValue = side === 'BUY' && price === undefined;
  return isValue ? { base: typed.div(rate), quote: typed } : { base: typed, quote: typed.times(rate) };
};

/** How many coins the user's money buys at a price, with the fee that the exchange sets aside beside it. */
export const mostToBuy = (available: Numeric, price: Numeric, feeRate: Numeric = 0) => {
  const cost = new SafeDecimal(feeRate).plus(1).times(price || 0);
  return cost.greaterThan(0) ? new SafeDecimal(available).div(cost) : new SafeDecimal(0);
};
