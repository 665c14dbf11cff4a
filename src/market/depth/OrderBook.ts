/** Total quantity of the orders at one price. */
export interface OrderBookLevel {
  readonly price: number;
  readonly quantity: number;
  /** Same as `quantity`, for callers that expect this name. */
  readonly volume: number;
}

/** Each side starts with the best price. */
export interface OrderBook {
  bids: OrderBookLevel[];
  asks: OrderBookLevel[];
}

export interface PairOrderBook extends OrderBook {
  base: string;
  quote: string;
}
