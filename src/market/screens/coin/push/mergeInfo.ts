import { toTimestamp } from '@/network/answer/fields';

/**
 * Merger or split of a coin: the time in milliseconds, and the factor by which the coin's units changed. Both are `NaN` if the
 * notification has none.
 */
export interface MergeInfo {
  merge_time: number;
  multiplier: number;
  /** Sent with the notification, but not used. */
  type?: string;
  /** Base and quote, such as "BTC_USDT". */
  symbol: string;
}

interface PushParams {
  base?: string;
  quote?: string;
  mergeTime?: string;
  multiplier?: string;
  type?: string;
}

export const mergeInfoOf = ({ base, quote, mergeTime, multiplier, type }: PushParams): MergeInfo => ({
  merge_time: toTimestamp(mergeTime),
  multiplier: Number(multiplier),
  type,
  symbol: `${base}_${quote}`,
});
