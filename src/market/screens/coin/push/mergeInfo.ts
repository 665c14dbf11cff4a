import { timeOf } from '@/network/answer/fields';

/** That a coin's units were joined or split. */
export interface MergeInfo {
  merge_time: number;
  multiplier: number;
  type?: string;
  /** Base and quote, joined by "_". */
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
  merge_time: timeOf(mergeTime),
  multiplier: Number(multiplier),
  type,
  symbol: `${base}_${quote}`,
});
