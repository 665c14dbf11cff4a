import { EMPTY, expand, forkJoin, map, type Observable, of, reduce, switchMap } from 'rxjs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { botQuestions } from '@/trade_api/live/botOrders';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { type BalanceGroup, botGroups, type InvestmentRow } from '@/wallet/balances/balanceRecords';

/** What each bot of a group has brought. The balances bring the first of them only. */
const rowsOf = (
  { type, list = [], has_more }: BalanceGroup,
  app_lang: string,
): Observable<InvestmentRow[]> => {
  if (!has_more) return of(list as InvestmentRow[]);
  const pageOf = (page_token: string) => AssetAPILib.getBalancesFullDetail({ app_lang, type, page_token });
  return pageOf('0').pipe(
    expand(({ next_page_token: next }) => (next ? pageOf(next) : EMPTY)),
    reduce((rows: InvestmentRow[], page) => [...rows, ...((page.list ?? []) as InvestmentRow[])], []),
  );
};

/** What all running bots are worth together, and what they have brought, in US dollars. */
export const botsTotal = (app_lang: string): Question<{ value: string; profit: string }> => ({
  key: [...botQuestions, 'total'],
  ask: () =>
    AssetAPILib.getBalancesFull(app_lang).pipe(
      switchMap(({ prices = {}, bot_account }) => {
        const groups = bot_account?.detail?.filter(({ type }) => botGroups.has(type)) ?? [];
        const value = groups.reduce((sum, group) => sum.plus(group.total_in_usdt ?? 0), new SafeDecimal(0));
        const rows = groups.length ? forkJoin(groups.map((group) => rowsOf(group, app_lang))) : of([]);
        const worthOf = ({ profit = 0, investment_token: coin = '' }: InvestmentRow) =>
          new SafeDecimal(profit).times(prices[coin]?.price_in_usd ?? 0);
        return rows.pipe(
          map((all) => ({
            value: value.toFixed(),
            profit: all
              .flat()
              .reduce((sum, row) => sum.plus(worthOf(row)), new SafeDecimal(0))
              .toFixed(),
          })),
        );
      }),
    ),
});
