import { toNumberOrNaN, toTimestamp } from '@/network/answer/fields';
import { isRecord } from '@/network/values';

export interface Candle {
  /** Start time in milliseconds. */
  time: number;
  open: number;
  high: number;
  low: number;
  close: number;
  /** Undefined if the server omits it. */
  volume?: number;
}

/**
 * Reads a candle; `undefined` if it is damaged. Only time and closing price are required: other prices are derived if missing.
 */
export const toCandle = (data: unknown): Candle | undefined => {
  if (!isRecord(data)) return undefined;
  const close = toNumberOrNaN(data.close);
  const open = toNumberOrNaN(data.open ?? close);
  const prices = {
    time: toTimestamp(data.date),
    open,
    high: toNumberOrNaN(data.high ?? Math.max(open, close)),
    low: toNumberOrNaN(data.low ?? Math.min(open, close)),
    close,
  };
  if (!Object.values(prices).every(Number.isFinite)) return undefined;
  const volume = toNumberOrNaN(data.volume);
  return Number.isFinite(volume) ? { ...prices, volume } : prices;
};
