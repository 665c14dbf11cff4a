import { timeOf } from '@/network/answer/fields';

/** When the units of a coin were joined or split, and how many became one. */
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
