import { timeOf, toNumberOrNaN } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

export interface LiveCandle {
  /** When it began, in milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  /** Nothing where nobody tells how much was traded. */
  volume?: number;
}

/**
 * A candle as the servers send it; nothing when it is damaged. Only its close is always told: one without ends has no wicks, and
 * one without a beginning no body.
 */
export const toCandle = (sent: unknown): LiveCandle | undefined => {
  if (!isRecord(sent)) return undefined;
  const close = toNumberOrNaN(sent.close);
  const open = toNumberOrNaN(sent.open ?? close);
  const prices = {
    time: timeOf(sent.date),
    open,
    high: toNumberOrNaN(sent.high ?? Math.max(open, close)),
    low: toNumberOrNaN(sent.low ?? Math.min(open, close)),
    close,
  };
  if (!Object.values(prices).every(Number.isFinite)) return undefined;
  const volume = toNumberOrNaN(sent.volume);
  return Number.isFinite(volume) ? { ...prices, volume } : prices;
};
