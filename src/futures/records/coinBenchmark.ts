import { map } from 'rxjs';
import type { Candle } from '@/market/chart/candles/Candle';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import { second } from '@/network/clock/spans';
import { isSameDay, toUtcDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import type { Period, ProfitDay } from './profitDays';

// Users compare the return of their futures account with the price of a coin. Times of the account (`Period`, `ProfitDay`) are in
// seconds, those of candles in milliseconds.

export type BenchmarkCoin = 'BTC' | 'ETH';

/**
 * Time of the candle (in milliseconds) for a day of the account, which starts at `midnight` (in seconds). Candles start at midnight
 * UTC instead of the user's midnight.
 */
const candleTimeOf = (midnight: number) => toUtcDay(midnight * second);

export interface BenchmarkDay extends Candle {
  /** Price change since the start of the period: 0.0123 is 1.23 %. */
  rate: number;
}

/**
 * Candles from the day of `begin` on, each with the price change since the first one opened. `begin` is in seconds, the time of
 * candles in milliseconds.
 */
export const formatKLineData = (candles: readonly Candle[] = [], begin?: number): BenchmarkDay[] => {
  const first = begin ? candles.findIndex(({ time }) => isSameDay(time, begin * second)) : -1;
  const firstOpenPrice = candles[first]?.open;
  if (!firstOpenPrice) return [];
  return candles.slice(first).map((candle) => ({
    ...candle,
    rate: new SafeDecimal(candle.close)
      .minus(firstOpenPrice)
      .div(firstOpenPrice)
      .toDecimalPlaces(4, SafeDecimal.ROUND_FLOOR)
      .toNumber(),
  }));
};

/** The coin's daily price changes in a period. */
export const benchmarkDays = (
  coin: BenchmarkCoin,
  { beginTime, endTime }: Period,
): ServerQuery<BenchmarkDay[]> => {
  const firstCandle = candleTimeOf(beginTime);
  return {
    key: ['futuresProfit', 'benchmark', coin, beginTime, endTime],
    queryFn: () =>
      requestCandles({
        market: getDefaultExchange(),
        base: coin,
        quote: 'USDT',
        interval: '1d',
        start: firstCandle,
        end: candleTimeOf(endTime),
      }).pipe(map((rows) => formatKLineData(rows, firstCandle / second))),
  };
};

/**
 * Combines the account's days with the price changes of a coin (`rates`, undefined on days without a candle). Both start at the
 * first day with data for both, as the account's history can be shorter.
 */
export const combineWithBenchmark = (days: readonly ProfitDay[], candles: readonly Candle[] = []) => {
  const candleTimes = new Set(candles.map(({ time }) => time));
  const firstCommonDay = days.findIndex(({ time }) => candleTimes.has(candleTimeOf(time)));
  // Without any candle, the account's days are shown alone.
  const commonDays = days.slice(Math.max(0, firstCommonDay));
  const begin = commonDays[0] && candleTimeOf(commonDays[0].time) / second;
  const rates = new Map(formatKLineData(candles, begin).map(({ time, rate }) => [time, rate]));
  return { days: commonDays, rates: commonDays.map(({ time }) => rates.get(candleTimeOf(time))) };
};
