/** A pair in requests. */
export interface TickerPair {
  readonly base: string;
  readonly quote: string;
  /** Id of the exchange. Defaults to the app's own one. */
  readonly market?: string;
}

/** Key of a pair, such as "BTC/USDT". Empty if there is no pair. */
export const getSymbolKey = (pair: TickerPair | undefined) => (pair ? `${pair.base}/${pair.quote}` : '');
