/** A pair as requests name it. Without a market it belongs to the own spot market. */
export interface TickerPair {
  readonly base: string;
  readonly quote: string;
  readonly market?: string;
}

/** The name of a pair in every map of tickers; an empty text where there is no pair. */
export const getSymbolKey = (pair: TickerPair | undefined) => (pair ? `${pair.base}/${pair.quote}` : '');
