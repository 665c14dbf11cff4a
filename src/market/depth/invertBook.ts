import type { OrderBook, OrderBookLevel } from './OrderBook';

const invertLevel = ({ price, quantity }: OrderBookLevel): OrderBookLevel => {
  // From dollars to the coin. `volume` is another name for the quantity.
  const coins = quantity * price;
  return { price: 1 / price, quantity: coins, volume: coins };
};

/** Displayed order book of a coin-margined pair: prices become 1 ÷ price, and bids and asks change places. */
export const invertBook = ({ bids, asks }: OrderBook): OrderBook => ({
  bids: asks.map(invertLevel),
  asks: bids.map(invertLevel),
});
