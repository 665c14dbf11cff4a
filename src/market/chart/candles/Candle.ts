import type { LiveCandle } from '../../quotation/LiveCandle';
import type { KlineInterval } from '../klineInterval';

export type Candle = LiveCandle;

/** Candles of one pair and interval, the oldest first. */
export interface KlineData {
  data: Candle[];
  /** Whether there are older ones. */
  hasMore: boolean;
  quote: string;
  interval: KlineInterval;
}
