import { catchError, forkJoin, map, of, switchMap } from 'rxjs';
import { botQueryKey } from '@/bot/live/botOrders';
import type { ServerQuery } from '@/network/query/cache';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import type { BalanceGroup, InvestmentRow } from '@/wallet/balances/balanceRecords';
import { loadAllGroupRows } from '@/wallet/balances/loadAllGroupRows';

const isInvestment = (row: object): row is InvestmentRow => 'hm_order_id' in row;
const holdsBots = ({ list = [] }: BalanceGroup) => list.some(isInvestment);

/** Uses the first part of a long group if loading the rest fails. */
const rowsOf = (group: BalanceGroup, app_lang: string) =>
  loadAllGroupRows(group, app_lang).pipe(catchError(() => of(group.list ?? [])));

/** Investment and profit of each bot by its id. Available for all bot types, as the data comes from the balances. */
export const botInvestments = (app_lang: string): ServerQuery<ReadonlyMap<string, InvestmentRow>> => ({
  key: [...botQueryKey, 'holdings'],
  queryFn: () =>
    AssetAPILib.getBalancesFull(app_lang).pipe(
      switchMap(({ bot_account }) => {
        const groups = bot_account?.detail?.filter(holdsBots) ?? [];
        return groups.length ? forkJoin(groups.map((group) => rowsOf(group, app_lang))) : of([]);
      }),
      map(
        (lists) =>
          new Map(
            lists
              .flat()
              .filter(isInvestment)
              .map((row) => [String(row.hm_order_id), row]),
          ),
      ),
    ),
});
