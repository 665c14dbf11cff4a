import { isRecord } from '@/network/values';
import { toNumber } from './toNumber';

export interface LiveCandle {
  /** When it began, in milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  volume: number;
}

/** A candle as the servers send it, its `date` in seconds; nothing when it is damaged. */
export const toCandle = (sent: unknown): LiveCandle | undefined => {
  if (!isRecord(sent)) return undefined;
  const candle = {
    time: toNumber(sent.date) * 1000,
    open: toNumber(sent.open),
    high: toNumber(sent.high),
    low: toNumber(sent.low),
    close: toNumber(sent.close),
    volume: Number(sent.volume ?? 0),
  };
  return Object.values(candle).every(Number.isFinite) ? candle : undefined;
};
