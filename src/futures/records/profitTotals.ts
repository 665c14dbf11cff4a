import { map } from 'rxjs';
import { defineRecord, text } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { startOfDay, zoneOffset } from '@/network/date/days';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** Requests records of the futures account. Sends the device's time zone, as the server calculates profits per calendar day. */
export const queryAccountRecords = (path: string, query: object = {}) =>
  sendQuery(
    `${hosts().balanceApiHostV2}/trader_account/${path}`,
    // In seconds.
    { tz_offset: zoneOffset() * 60, ...query },
    { authType: AuthType.FullToken },
  );

/** Profit of the futures account in US dollars. */
interface ProfitTotals {
  today?: string;
  total?: string;
}

export const profitTotals: ServerQuery<ProfitTotals> = {
  key: ['futuresProfit', 'totals'],
  queryFn: () =>
    queryAccountRecords('balances_stat').pipe(
      map(defineRecord({ today: text('today_pnl'), total: text('total_pnl') })),
    ),
};

/** Whether to hide today's profit: in the first hour of a day, the server is still calculating it. */
export const willHiddenTodayPnl = (): boolean => now() - startOfDay(now()) < hour;
