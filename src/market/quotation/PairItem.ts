export interface CoinPair {
  base: string;
  quote: string;
}

/** Identifies a pair in subscriptions. */
export interface PairItem extends CoinPair {
  /** Id of the exchange, such as "velkor.v2". */
  market: string;
}

/** Identifies a pair in pushes. */
export interface WirePair {
  /** Id of the exchange. Omitted for the app's own one. */
  e?: string;
  b: string;
  q: string;
}
