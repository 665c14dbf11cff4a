import type { OrderBook, OrderBookLevel } from './OrderBook';

const invertLevel = ({ price, quantity }: OrderBookLevel): OrderBookLevel => {
  const coins = quantity * price;
  return { price: 1 / price, quantity: coins, volume: coins };
};

/**
 * The book of a coin-margined pair as its users read it: each price is 1 ÷ its own, and who buys the one coin sells the
 * other.
 */
export const invertBook = ({ bids, asks }: OrderBook): OrderBook => ({
  bids: asks.map(invertLevel),
  asks: bids.map(invertLevel),
});
