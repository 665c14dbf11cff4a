/** A pair of a market, as subscriptions name it. */
export interface PairItem {
  market: string;
  base: string;
  quote: string;
}

/** How pushes name their pair. */
export interface WirePair {
  /** The market's id. */
  e?: string;
  b: string;
  q: string;
}
