import type { IntervalCodes } from '@/market/chart/klineInterval';
import type { Candle } from '@/market/quotation/Candle';

export type { Candle };

/** Candles of one pair and interval, oldest first. */
export interface KlineData {
  data: Candle[];
  /** Whether there may be older candles. */
  hasMore: boolean;
  quote: string;
  interval: IntervalCodes;
}
