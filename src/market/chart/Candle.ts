import { isRecord } from '@/network/values';
import type { LiveCandle } from '../quotation/KlineWebSocket';
import type { KlineInterval } from './klineInterval';

export type Candle = LiveCandle;

/** Candles of one pair and interval, the oldest first. */
export interface KlineData {
  data: Candle[];
  /** Whether there are older ones. */
  hasMore: boolean;
  quote: string;
  interval: KlineInterval;
}

/** A candle as the servers send it, its time in seconds; nothing when it is damaged. */
export const toCandle = (sent: unknown): Candle | undefined => {
  if (!isRecord(sent)) return undefined;
  const candle = {
    time: Number(sent.time) * 1000,
    open: Number(sent.open),
    high: Number(sent.high),
    low: Number(sent.low),
    close: Number(sent.close),
    volume: Number(sent.volume ?? 0),
  };
  return Object.values(candle).every(Number.isFinite) ? candle : undefined;
};
