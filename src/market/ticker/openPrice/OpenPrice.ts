/** What is known of a pair's price at the open of a day. */
export interface OpenPrice {
  price?: number;
  /** How many more times the pair is asked for on this day. */
  retryCount: number;
  /** The day: the seconds of its midnight. */
  timestamp: number;
}

/** A pair without a price is asked for three times a day, no more. */
export const getNextRetryCount = (last: OpenPrice | undefined, price: number | undefined, day: number) => {
  if (price !== undefined) return 0;
  return last?.timestamp === day ? Math.max(last.retryCount - 1, 0) : 2;
};
