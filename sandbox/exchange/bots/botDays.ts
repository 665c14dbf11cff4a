// Simulates the daily profits of a bot.

import { utcDayStart } from '../../core/clock';
import { day } from '../../core/spans';
import { divide, formatMoney, type Money, sumOf } from '../money';
import { pageOf } from '../pages';
import type { Holding } from './bot';

type Query = Record<string, string>;

/** Realized profit of a bot, with its record in responses. */
export interface Earning {
  time: number;
  amount: Money;
  coin: string;
  record: object;
}

/** Row for the earnings of one day in one coin. */
const toDay = ({ history, kind, pair }: Holding, timestamp: number, earnings: readonly Earning[]) => {
  const [coin = pair.quote] = earnings.map((earning) => earning.coin);
  const profit = sumOf(earnings, ({ amount }) => amount);
  const investments = history.invested.filter(({ time }) => time < timestamp + day);
  const invested = sumOf(investments, ({ amount }) => amount);
  return {
    timestamp,
    coin,
    // Staking rewards of recurring buys have their own field name.
    [kind.type === 'enhanced_aip' ? 'staking_profit' : 'profit']: formatMoney(profit),
    count: earnings.length,
    // `api` is the day's profit as a fraction of the investment, so both must be in the same coin.
    ...(coin === pair.quote && invested > 0n && { api: formatMoney(divide(profit, invested)) }),
  };
};

/** Realized profit of a bot by day and coin, the latest day first. `earnings` start with the oldest. */
export const daysOf = (holding: Holding, earnings: readonly Earning[], query: Query) => {
  const days = new Map<string, Earning[]>();
  for (const earning of earnings) {
    const key = `${utcDayStart(earning.time)} ${earning.coin}`;
    days.set(key, [...(days.get(key) ?? []), earning]);
  }
  const rows = [...days.values()].map((earningsOfDay) =>
    toDay(holding, utcDayStart(earningsOfDay[0]?.time ?? 0), earningsOfDay),
  );
  const { results: records, next_page_token } = pageOf(
    rows.toSorted((a, b) => b.timestamp - a.timestamp),
    query,
  );
  return { records, next_page_token };
};

/** One day of `daysOf` (`query.day_ts`) with its single earnings, the latest first. */
export const oneDayOf = (holding: Holding, earnings: readonly Earning[], query: Query) => {
  const start = Number(query.day_ts);
  const dayEarnings = earnings.filter(
    ({ time, coin }) => utcDayStart(time) === start && (!query.coin || coin === query.coin),
  );
  const { results: records, next_page_token } = pageOf(dayEarnings.toReversed(), query);
  return {
    ...toDay(holding, start, dayEarnings),
    records: records.map(({ record }) => record),
    next_page_token,
  };
};
