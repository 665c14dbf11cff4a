/** Identifies a pair in subscriptions. */
export interface PairItem {
  /** Id of the market, such as "velkor.v2". */
  market: string;
  base: string;
  quote: string;
}

/** Identifies a pair in pushes. */
export interface WirePair {
  /** Id of the market. Omitted for the exchange's own market. */
  e?: string;
  b: string;
  q: string;
}
