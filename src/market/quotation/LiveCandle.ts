import { figureOf } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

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
    time: figureOf(sent.date) * 1000,
    open: figureOf(sent.open),
    high: figureOf(sent.high),
    low: figureOf(sent.low),
    close: figureOf(sent.close),
    volume: Number(sent.volume ?? 0),
  };
  return Object.values(candle).every(Number.isFinite) ? candle : undefined;
};
