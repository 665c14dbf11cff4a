import { map } from 'rxjs';
import {
  type Data,
  decimalTextField,
  defineRecord,
  requireList,
  text,
  toTimestamp,
} from '@/network/answer/fields';
import { second } from '@/network/clock/spans';
import { fromZoneDay, toZoneDay } from '@/network/date/days';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { queryAccountRecords } from './profitTotals';

/** Whole days in the device's time zone, as times in seconds. `endTime` is exclusive. */
export interface Period {
  beginTime: number;
  endTime: number;
}

/** Profit of the futures account on one day. Optional fields are undefined if the server omits them. */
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

// The server's days can start an hour before or after the user's midnight, due to daylight saving time. `fromZoneDay` and
// `toZoneDay` convert between both.
const toDay: (row: Data) => ProfitDay = defineRecord({
  time: { from: 'timestamp', read: (time: unknown) => fromZoneDay(toTimestamp(time)) / second },
  amount: decimalTextField('pnl'),
  daily_pnl_yield: text('pnl_yield'),
  assets: text(),
});

/** The futures account's profit on each day of a period. */
export const profitDays = ({ beginTime, endTime }: Period): ServerQuery<ProfitDay[]> => ({
  key: ['futuresProfit', 'days', beginTime, endTime],
  queryFn: () =>
    queryAccountRecords('balances_history', {
      started_ts: toZoneDay(beginTime * second),
      ended_ts: toZoneDay(endTime * second),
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
