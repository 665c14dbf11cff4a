/** Opening price of a pair on one day. */
export interface OpenPrice {
  price?: number;
  /** Number of remaining requests for this day. */
  retryCount: number;
  /** Midnight at the start of the day in the selected time zone, in seconds. */
  timestamp: number;
}

/**
 * Number of remaining requests after one that returned `price`. A pair without a price is requested three times per day. `day`: see
 * `OpenPrice.timestamp`.
 */
export const getNextRetryCount = (last: OpenPrice | undefined, price: number | undefined, day: number) => {
  if (price !== undefined) return 0;
  return last?.timestamp === day ? Math.max(last.retryCount - 1, 0) : 2;
};
