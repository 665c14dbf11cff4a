import type { OrderBook, OrderBookLevel } from '@/market/depth/OrderBook';
import { reachedPrice, valueOfLevel } from '@/market/depth/reachedPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';

export type OrderSide = 'buy' | 'sell';

/** Prices that a market order gets, and the best and last visible price of both sides of the book. */
export interface TradePriceRange {
  /** The best ask. */
  buyLow?: number;
  /** Only for buys: the highest ask that the order reaches. Undefined if the visible book is too small. */
  buyHigh?: number;
  /** The highest visible ask. */
  buyHighInOb?: number;
  /** Quantity of all visible asks in the base coin. */
  totalAsksVolume: string;
  /** The best bid. */
  sellHigh?: number;
  /** Only for sells: the lowest bid that the order reaches. Undefined if the visible book is too small. */
  sellLow?: number;
  /** The lowest visible bid. */
  sellLowInOb?: number;
  /** Quantity of all visible bids in the base coin. */
  totalBidsQuantity: string;
}

export const isNumber = (text: string | undefined): text is string => !!text && Number.isFinite(Number(text));

const totalOf = (levels: OrderBookLevel[]) =>
  levels.reduce((total, { quantity }) => total.plus(quantity), new SafeDecimal(0)).toFixed();

/** `tradeValue` is in the quote coin for buys, and in the base coin for sells. */
export const tradePriceRange = (
  { asks, bids }: OrderBook,
  side: OrderSide,
  tradeValue: string,
): TradePriceRange => ({
  buyLow: asks[0]?.price,
  buyHigh: side === 'buy' ? reachedPrice(asks, tradeValue, valueOfLevel) : undefined,
  buyHighInOb: asks.at(-1)?.price,
  totalAsksVolume: totalOf(asks),
  sellHigh: bids[0]?.price,
  sellLow: side === 'sell' ? reachedPrice(bids, tradeValue, ({ quantity }) => quantity) : undefined,
  sellLowInOb: bids.at(-1)?.price,
  totalBidsQuantity: totalOf(bids),
});

/** Distance between the first and the last price of an order, as a fraction of the first. */
export const slippageOf = (side: OrderSide, range: TradePriceRange): string | undefined => {
  const first = side === 'buy' ? range.buyLow : range.sellHigh;
  // If the visible book is too small for the order, uses its last price.
  const last = side === 'buy' ? (range.buyHigh ?? range.buyHighInOb) : (range.sellLow ?? range.sellLowInOb);
  if (!first || last === undefined) return undefined;
  return new SafeDecimal(last).minus(first).abs().div(first).toFixed();
};
