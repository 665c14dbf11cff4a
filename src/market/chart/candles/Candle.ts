import type { KlineInterval } from '@/market/chart/klineInterval';
import type { LiveCandle } from '@/market/quotation/LiveCandle';

/** Loaded candles have the same fields as live ones. */
export type Candle = LiveCandle;

/** Candles of one pair and interval, oldest first. */
export interface KlineData {
  data: Candle[];
  /** Whether there may be older candles. */
  hasMore: boolean;
  quote: string;
  interval: KlineInterval;
}
