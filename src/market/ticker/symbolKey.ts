/** A pair in requests. Without a market, it belongs to the exchange's own one. */
export interface TickerPair {
  readonly base: string;
  readonly quote: string;
  readonly market?: string;
}

/** Key of a pair in the tickers of its market. Other markets have their own map. Empty if there is no pair. */
export const getSymbolKey = (pair: TickerPair | undefined) => (pair ? `${pair.base}/${pair.quote}` : '');
