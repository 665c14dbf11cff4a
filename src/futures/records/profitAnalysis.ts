import { now } from '@/network/clock/now';
import { second } from '@/network/clock/spans';
import { startOfDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { useQuery } from '@/network/query/useQuery';
import { type BenchmarkCoin, benchmarkDays } from './coinBenchmark';
import { type Period, profitDays } from './profitDays';
import { profitTotals, willHiddenTodayPnl as isTodayHidden } from './profitTotals';

/** Whole days in the device's time zone. "7days" and "30days" end with yesterday, other periods with the day of `endTime`. */
export type PeriodChoice = '7days' | '30days' | { beginTime: Date | number; endTime: Date | number };

/** The selected period as times for requests. */
export const getStatTimeRange = (choice: PeriodChoice): Period => {
  const [begin, end] =
    typeof choice === 'object'
      ? [startOfDay(Number(choice.beginTime)), startOfDay(Number(choice.endTime), 1)]
      : [startOfDay(now(), choice === '7days' ? -7 : -30), startOfDay(now())];
  return { beginTime: begin / second, endTime: end / second };
};

/** Data of the page that analyses the futures account: its profit in a period, and the price changes of a coin for comparison. */
export const useProfitAnalysis = (choice: PeriodChoice, coin: BenchmarkCoin = 'BTC') => {
  const { beginTime, endTime } = getStatTimeRange(choice);
  const totals = useQuery(profitTotals);
  const days = useQuery(profitDays({ beginTime, endTime }));
  const benchmark = useQuery(benchmarkDays(coin, { beginTime, endTime }));
  const sum = days.data?.reduce((total, { amount }) => total.plus(amount), new SafeDecimal(0));
  return {
    /** First and last day of the period, in milliseconds. */
    firstDay: beginTime * second,
    lastDay: startOfDay(endTime * second, -1),
    /** Undefined while loading, and in the first hour of a day, while the server still calculates it. */
    todayPnl: isTodayHidden() ? undefined : totals.data?.today,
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
