import { map } from 'rxjs';
import { now } from '@/network/clock/now';
import type { Question } from '@/network/query/cache';
import { textOf, type Data } from '@/trade_api/orders/fields';
import { hosts, question } from '@/trade_api/requests';

/** What the futures account has earned, in US dollars. */
interface ProfitTotals {
  today?: string;
  total?: string;
}

export const profitTotals: Question<ProfitTotals> = {
  key: ['futuresProfit', 'totals'],
  ask: () =>
    question<Data>(`${hosts().balanceApiHostV2}/trader_account/balances_stat`, {
      tz_offset: -new Date(now()).getTimezoneOffset() * 60,
    }).pipe(map(({ today_pnl, total_pnl }) => ({ today: textOf(today_pnl), total: textOf(total_pnl) }))),
};
