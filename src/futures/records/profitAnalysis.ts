import { map } from 'rxjs';
import type { Candle } from '@/market/chart/candles/Candle';
import { requestCandles } from '@/market/chart/candles/requestCandles';
import { getDefaultExchange } from '@/market/quotation/exchanges';
import {
  type Data,
  decimalTextField,
  defineRecord,
  requireList,
  text,
  toTimestamp,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { fromZoneDay, isSameDay, startOfDay, toUtcDay, toZoneDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { useQuery } from '@/network/query/useQuery';
import { profitTotals, queryAccountRecords, willHiddenTodayPnl } from './profitTotals';

/** In whole seconds. `endTime` is exclusive. */
export interface Period {
  beginTime: number;
  endTime: number;
}
/** Whole days in the device's time zone. "7days" and "30days" end with yesterday, other periods with the day of `endTime`. */
export type PeriodChoice = '7days' | '30days' | { beginTime: Date | number; endTime: Date | number };

export const getStatTimeRange = (choice: PeriodChoice): Period => {
  const [begin, end] =
    typeof choice === 'object'
      ? [startOfDay(Number(choice.beginTime)), startOfDay(Number(choice.endTime), 1)]
      : [startOfDay(now(), choice === '7days' ? -7 : -30), startOfDay(now())];
  return { beginTime: begin / second, endTime: end / second };
};

/** Time of the daily candle with the same date, in seconds. Candles start at midnight UTC, not in the device's time zone. */
const candleTimeOf = (midnight: number) => toUtcDay(midnight * second) / second;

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

/** Result of one day. Optional fields are undefined if the server omits them. */
export interface ProfitDay {
  /** Start of the day in seconds. */
  time: number;
  /** Profit in US dollars. */
  amount: string;
  /** Profit as a fraction of the account value. */
  daily_pnl_yield?: string;
  /** Account value at the end of the day, in US dollars. */
  assets?: string;
}

// The server's days can start at another time than those of the device: see `toZoneDay`.
const toDay: (row: Data) => ProfitDay = defineRecord({
  time: { from: 'timestamp', read: (time: unknown) => fromZoneDay(toTimestamp(time)) / 1000 },
  amount: decimalTextField('pnl'),
  daily_pnl_yield: text('pnl_yield'),
  assets: text(),
});

/** Daily profit of the futures account in a period. */
export const profitDays = ({ beginTime, endTime }: Period): ServerQuery<ProfitDay[]> => ({
  key: ['futuresProfit', 'days', beginTime, endTime],
  queryFn: () =>
    queryAccountRecords('balances_history', {
      started_ts: toZoneDay(beginTime * 1000),
      ended_ts: toZoneDay(endTime * 1000),
    }).pipe(map((response) => requireList(response, 'history').map(toDay))),
});

/**
 * Cumulative return after each day, as a fraction. Deposits and withdrawals don't affect it. Undefined if the return of a day
 * with a profit or loss is unknown.
 */
export const cumulativeReturnsOf = (days: readonly ProfitDay[]): number[] | undefined => {
  let growthFactor = new SafeDecimal(1);
  const returns = [];
  for (const { amount, daily_pnl_yield: rate } of days) {
    if (rate === undefined && Number(amount) !== 0) return undefined;
    growthFactor = growthFactor.times(new SafeDecimal(rate ?? 0).plus(1));
    returns.push(growthFactor.minus(1).toNumber());
  }
  return returns;
};

/**
 * Combines the account's days with the price changes of a coin (`rates`, undefined on days without a candle). Both start at the
 * first day with data for both, as the account's history can be shorter.
 */
export const combineWithBenchmark = (days: readonly ProfitDay[], candles: readonly Candle[] = []) => {
  const candleOf = ({ time }: ProfitDay) => candleTimeOf(time) * 1000;
  const candleTimes = new Set(candles.map(({ time }) => time));
  const first = Math.max(
    0,
    days.findIndex((day) => candleTimes.has(candleOf(day))),
  );
  const commonDays = days.slice(first);
  const begin = commonDays[0] && candleTimeOf(commonDays[0].time);
  const rates = new Map(formatKLineData(candles, begin).map(({ time, rate }) => [time, rate]));
  return { days: commonDays, rates: commonDays.map((day) => rates.get(candleOf(day))) };
};

export type BenchmarkCoin = 'BTC' | 'ETH';

/** The account's profit in a period, and the price changes of a coin for comparison. */
export const useProfitAnalysis = (choice: PeriodChoice, coin: BenchmarkCoin = 'BTC') => {
  const { beginTime, endTime } = getStatTimeRange(choice);
  const totals = useQuery(profitTotals);
  const days = useQuery(profitDays({ beginTime, endTime }));
  const firstCandle = candleTimeOf(beginTime);
  const benchmark = useQuery({
    key: ['futuresProfit', 'benchmark', coin, beginTime, endTime],
    queryFn: () =>
      requestCandles({
        market: getDefaultExchange(),
        base: coin,
        quote: 'USDT',
        interval: '1d',
        start: firstCandle * second,
        end: candleTimeOf(endTime) * second,
      }).pipe(map((rows) => formatKLineData(rows, firstCandle))),
  });
  const sum = days.data?.reduce((total, { amount }) => total.plus(amount), new SafeDecimal(0));
  return {
    /** First and last day of the period, in milliseconds. */
    firstDay: beginTime * second,
    lastDay: startOfDay(endTime * second, -1),
    /** Undefined while loading, and in the first hour of a day, while the server still calculates it. */
    todayPnl: willHiddenTodayPnl() ? undefined : totals.data?.today,
    totalPnl: totals.data?.total,
    /** Total of the period; undefined while loading. */
    periodPnl: sum?.toFixed(),
    days: days.data,
    benchmark: benchmark.data,
    isLoading: days.isLoading,
    error: days.error ?? undefined,
    refresh: () => {
      for (const { refetch } of [totals, days, benchmark]) void refetch();
    },
  };
};
