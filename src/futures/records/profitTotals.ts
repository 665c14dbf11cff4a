import { map } from 'rxjs';
import { defineRecord, text } from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { hour } from '@/network/clock/spans';
import { startOfDay, zoneOffset } from '@/network/date/days';
import type { ServerQuery } from '@/network/query/cache';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** The account's days are those of the phone's calendar, as it is now. */
export const askAccount = (path: string, query: object = {}) =>
  sendQuery(
    `${hosts().balanceApiHostV2}/trader_account/${path}`,
    { tz_offset: zoneOffset() * 60, ...query },
    { authType: AuthType.FullToken },
  );

/** What the futures account has earned, in US dollars. */
interface ProfitTotals {
  today?: string;
  total?: string;
}

export const profitTotals: ServerQuery<ProfitTotals> = {
  key: ['futuresProfit', 'totals'],
  ask: () =>
    askAccount('balances_stat').pipe(
      map(defineRecord({ today: text('today_pnl'), total: text('total_pnl') })),
    ),
};

/** In the first hour of a day its profit isn't settled yet. */
export const willHiddenTodayPnl = (): boolean => now() - startOfDay(now()) < hour;
