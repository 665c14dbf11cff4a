import type { Candle } from '@/market/chart/candles/Candle';

/** Calculates the candles of one coin in another. Leaves out times at which one of the coins has no candle. */
export const combineCandles = (base: Candle[], quote: Candle[]): Candle[] => {
  const quotes = new Map(quote.map((candle) => [candle.time, candle]));
  return base.flatMap(({ time, open, high, low, close }) => {
    const quoteCandle = quotes.get(time);
    if (!quoteCandle || !(quoteCandle.low > 0)) return [];
    // The exact high and low are unknown, as the coins may reach theirs at different times. But the price has passed each of these
    // four ratios, so the highest and the lowest of them are used.
    const ratios = [
      open / quoteCandle.open,
      close / quoteCandle.close,
      high / quoteCandle.high,
      low / quoteCandle.low,
    ];
    const [first = 0, last = 0] = ratios;
    return { time, open: first, close: last, high: Math.max(...ratios), low: Math.min(...ratios) };
  });
};

/** Updates the newest candle with a price, or starts the next one. `time` and `span`, the length of a candle, in milliseconds. */
export const updateLastCandle = (last: Candle, price: number, time: number, span: number): Candle =>
  time < last.time + span
    ? { ...last, close: price, high: Math.max(last.high, price), low: Math.min(last.low, price) }
    : {
        time: last.time + Math.floor((time - last.time) / span) * span,
        open: last.close,
        close: price,
        high: Math.max(last.close, price),
        low: Math.min(last.close, price),
      };
