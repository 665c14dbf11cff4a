import type { KlineInterval } from '@/market/chart/klineInterval';
import type { LiveCandle } from '@/market/quotation/LiveCandle';

export type Candle = LiveCandle;

/** Candles of one pair and interval, the oldest first. */
export interface KlineData {
  data: Candle[];
  /** Whether there are older ones. */
  hasMore: boolean;
  quote: string;
  interval: KlineInterval;
}
