import { forkJoin, map, type Observable, of } from 'rxjs';
import { isFinancialBotType as isDualInvestment } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
import { minute } from '@/network/clock/spans';
import type { ServerQuery } from '@/network/query/cache';
import {
  type BalanceGroup,
  botGroups,
  type InvestmentRow,
  MainGroupTypeEnum,
} from '@/wallet/balances/balanceRecords';
import { loadAllGroupRows } from '@/wallet/balances/loadAllGroupRows';

// The server divides the user's balances into groups, such as bots and lending. Each group has its total value, and one row per
// investment. This file loads the rows of bots. They also include stop-limit orders, which the app doesn't list as bots.

const allRowsOf = (group: BalanceGroup, app_lang: string) =>
  loadAllGroupRows(group, app_lang).pipe(map((rows) => rows as InvestmentRow[]));

/** Rows of a group that can be bots. Dual investment bots are in the lending group. */
const rowsOf = (group: BalanceGroup, app_lang: string): Observable<InvestmentRow[]> => {
  if (botGroups.has(group.type)) return allRowsOf(group, app_lang);
  if (group.type !== MainGroupTypeEnum.lending) return of([]);
  return allRowsOf(group, app_lang).pipe(
    map((rows) => rows.filter(({ hm_order_type: type }) => isDualInvestment(type))),
  );
};

export const loadBotRows = (groups: readonly BalanceGroup[], app_lang: string): Observable<InvestmentRow[]> =>
  groups.length
    ? forkJoin(groups.map((group) => rowsOf(group, app_lang))).pipe(map((lists) => lists.flat()))
    : of([]);

/** Whether a group of bots is too long for one response, so that most of its rows must be loaded. Its total value is known. */
export const isLongGroup = ({ type, has_more }: BalanceGroup) => botGroups.has(type) && has_more === true;

/** Rows of long groups. They need many requests, so they are loaded only if the number of bots changes, and every ten minutes. */
export const longGroupRows = (
  groups: readonly BalanceGroup[],
  app_lang: string,
): ServerQuery<InvestmentRow[]> => ({
  key: [...botQueryKey, 'longGroups', groups.map(({ type, count }) => `${type} ${count}`)],
  queryFn: () => loadBotRows(groups, app_lang),
  staleTime: 10 * minute,
});
