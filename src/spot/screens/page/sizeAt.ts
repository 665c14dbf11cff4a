import { costDecimals } from '@/futures/open/TradeValidator';
import type { CustomOrderSide } from '@/futures/terms/orders';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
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

/** What an order at the market's price leaves its user with: the fee comes out of the value that is traded. */
export const receivedFor = (
  side: CustomOrderSide,
  { base, quote }: Record<'base' | 'quote', SafeDecimal>,
  feeRate: Numeric = 0,
) =>
  side === 'BUY'
    ? base.div(new SafeDecimal(feeRate).plus(1))
    : quote.times(new SafeDecimal(1).minus(feeRate));

/** Fees are small: the decimals of the quote coin may be too few for them. */
export const feeDecimals = (symbol: ExchangeSymbol) => Math.max(4, costDecimals(symbol));

/** How many coins the user's money buys at a price, with the fee that the exchange sets aside beside it. */
export const mostToBuy = (available: Numeric, price: Numeric, feeRate: Numeric = 0) => {
  const cost = new SafeDecimal(feeRate).plus(1).times(price || 0);
  return cost.greaterThan(0) ? new SafeDecimal(available).div(cost) : new SafeDecimal(0);
};
