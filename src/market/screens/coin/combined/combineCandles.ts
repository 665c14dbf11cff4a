import type { Candle } from '@/market/chart/candles/Candle';

/** One coin's candles counted in another's. Where one of them was not traded, nothing is known of both. */
export const combineCandles = (base: Candle[], quote: Candle[]): Candle[] => {
  const quotes = new Map(quote.map((candle) => [candle.time, candle]));
  return base.flatMap(({ time, open, high, low, close }) => {
    const other = quotes.get(time);
    if (!other || !(other.low > 0)) return [];
    // When within the candle each coin stood highest is not known: these are prices that both have had.
    const seen = [open / other.open, close / other.close, high / other.high, low / other.low];
    const [first = 0, last = 0] = seen;
    return { time, open: first, close: last, high: Math.max(...seen), low: Math.min(...seen) };
  });
};

/** The newest candle after another price, or the one that begins with it. */
export const continueCandle = (last: Candle, price: number, time: number, span: number): Candle =>
  time < last.time + span
    ? { ...last, close: price, high: Math.max(last.high, price), low: Math.min(last.low, price) }
    : {
        time: last.time + Math.floor((time - last.time) / span) * span,
        open: last.close,
        close: price,
        high: Math.max(last.close, price),
        low: Math.min(last.close, price),
      };
