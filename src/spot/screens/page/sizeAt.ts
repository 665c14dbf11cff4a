import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { CustomOrderSide } from '@/order/terms';
import { priceWithFee } from '@/spot/orders/fees';

export interface Sized {
  side: CustomOrderSide;
  /** Nothing for an order at the market's price. */
  price?: Numeric;
  amount: Numeric;
}

/** What an order buys or sells and what that comes to, at its own price or else at the latest one. */
export const sizeAt = ({ side, price, amount }: Sized, latest: Numeric | undefined) => {
  const rate = Number(price ?? latest);
  const typed = new SafeDecimal(amount);
  if (!(rate > 0)) return undefined;
  const isValue = side === 'BUY' && price === undefined;
  return isValue ? { base: typed.div(rate), quote: typed } : { base: typed, quote: typed.times(rate) };
};

/** How many coins the user's money buys at a price, with the fee that the exchange sets aside beside it. */
export const mostToBuy = (available: Numeric, price: Numeric, feeRate?: Numeric) => {
  const cost = priceWithFee(price, feeRate);
  return cost.greaterThan(0) ? new SafeDecimal(available).div(cost) : new SafeDecimal(0);
};
