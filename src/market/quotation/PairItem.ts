/** Identifies a pair in subscriptions. */
export interface PairItem {
  market: string;
  base: string;
  quote: string;
}

/** Identifies a pair in pushes. */
export interface WirePair {
  /** Id of the market. */
  e?: string;
  b: string;
  q: string;
}
