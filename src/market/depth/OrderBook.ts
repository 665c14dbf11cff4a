/** How much waits at a price. */
export interface OrderBookLevel {
  readonly price: number;
  readonly quantity: number;
  /** The same as the quantity, by the name that other readers know. */
  readonly volume: number;
}

/** What waits around the latest price, the best level of each side first. */
export interface OrderBook {
  bids: OrderBookLevel[];
  asks: OrderBookLevel[];
}

export interface PairOrderBook extends OrderBook {
  base: string;
  quote: string;
}
