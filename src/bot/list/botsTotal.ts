import { catchError, concat, filter, forkJoin, from, map, type Observable, of, switchMap } from 'rxjs';
import { isFinancialBotType, kindOf } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
import { minute } from '@/network/clock/spans';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import {
  type BalanceGroup,
  botGroups,
  type FullBalanceSnapshot,
  type InvestmentRow,
  isGroupUnknown,
  MainGroupTypeEnum,
  type Prices,
} from '@/wallet/balances/balanceRecords';
import { loadAllGroupRows } from '@/wallet/balances/loadAllGroupRows';
import { botCounts } from './botCounts';
import { botPayouts } from './botPayouts';
import { type Amount, valueByGroups, valueIn } from './valueByGroups';

// The total of all running bots is calculated from the user's balances. The server divides these into groups, with one row per bot.
// Two things complicate the sum: the groups of bots also contain stop-limit orders, which the app doesn't list as bots, and long
// groups lack most of their rows, which take many requests.

const allRowsOf = (group: BalanceGroup, app_lang: string) =>
  loadAllGroupRows(group, app_lang).pipe(map((rows) => rows as InvestmentRow[]));

/** Bots that invest in earn products are in the lending group, but count as bots. */
const rowsOf = (group: BalanceGroup, app_lang: string): Observable<InvestmentRow[]> => {
  if (botGroups.has(group.type)) return allRowsOf(group, app_lang);
  if (group.type !== MainGroupTypeEnum.lending) return of([]);
  return allRowsOf(group, app_lang).pipe(
    map((rows) => rows.filter(({ hm_order_type: type }) => isFinancialBotType(type))),
  );
};

const loadAllRows = (groups: readonly BalanceGroup[], app_lang: string): Observable<InvestmentRow[]> =>
  groups.length
    ? forkJoin(groups.map((group) => rowsOf(group, app_lang))).pipe(map((lists) => lists.flat()))
    : of([]);

/** All amounts are in dollars. */
interface Total {
  /** Current value: the investment with its profit. */
  value: string;
  /** Undefined while loading, or if the server omits the types or amounts of the single bots. */
  profit?: string;
  /** Total investment, including what was paid out since. Undefined like `profit`, or if the payouts failed to load. */
  invested?: string;
}

/** False for stop-limit orders. */
const isBot = ({ hm_order_type: type }: InvestmentRow) => kindOf(type)?.isListedSeparately !== true;

const amountsOf = (rows: readonly InvestmentRow[], name: 'investment_amount' | 'profit'): Amount[] =>
  rows.map(({ investment_token: coin = '', [name]: amount = Number.NaN }) => ({ coin, amount }));

const valueOfRows = (prices: Prices, rows: readonly InvestmentRow[]) =>
  valueIn(prices, [...amountsOf(rows, 'investment_amount'), ...amountsOf(rows, 'profit')]);

/** Groups that are too long for one response. They still contain their total value. */
const isLong = ({ type, has_more }: BalanceGroup) => botGroups.has(type) && has_more === true;

/** Rows of long groups. They need many requests, so they are loaded only if the number of bots changes, and every ten minutes. */
const longGroupRows = (groups: readonly BalanceGroup[], app_lang: string): ServerQuery<InvestmentRow[]> => ({
  key: [...botQueryKey, 'longGroups', groups.map(({ type, count }) => `${type} ${count}`)],
  queryFn: () => loadAllRows(groups, app_lang),
  staleTime: 10 * minute,
});

/** Whether the user has no stop-limit orders, so that the total values of the groups are those of the bots. False if unknown. */
const hasOnlyBots = () =>
  from(queries.fetch(botCounts('running'))).pipe(
    map((counts) =>
      counts.every(({ orderType, count }) => !kindOf(orderType)?.isListedSeparately || count === 0),
    ),
    catchError(() => of(false)),
  );

/** `payouts`: amounts that the bots have paid out since. Undefined if they failed to load. */
const toTotal = (
  prices: Prices,
  bots: readonly InvestmentRow[],
  value: SafeDecimal,
  payouts: readonly Amount[] | undefined,
): Total => {
  const investment = valueIn(prices, amountsOf(bots, 'investment_amount'));
  return {
    value: value.toFixed(),
    profit: value.minus(investment).toFixed(),
    // The server subtracts payouts from `investment_amount`, not from `profit`. After an investment of 100, a profit of 30 and a
    // payout of 20, it sends 80 and 30.
    invested: payouts && investment.plus(valueIn(prices, payouts)).toFixed(),
  };
};

/**
 * Emits the value first, and then profit and investment, too. The value is known at once, as long groups contain their total value.
 * The rest needs their rows.
 */
const totalByRows = (
  groups: readonly BalanceGroup[],
  prices: Prices,
  app_lang: string,
): Observable<Total> => {
  const longGroups = groups.filter(isLong);
  const shortGroups = groups.filter((group) => !isLong(group));
  const longGroupsValue = valueIn(
    prices,
    longGroups.map(({ total_in_usdt: amount = Number.NaN }) => ({ coin: 'USDT', amount })),
  );
  const longRowsQuery = longGroupRows(longGroups, app_lang);
  // Requested at once, while the rows are loading.
  const payouts = queries.fetch(botPayouts).catch(() => undefined);
  return loadAllRows(shortGroups, app_lang).pipe(
    switchMap((shortRows) => {
      const shortGroupBots = shortRows.filter(isBot);
      // Still contains the stop-limit orders of long groups, as these can't be identified without their rows.
      const valueBeforeRows = longGroupsValue.plus(valueOfRows(prices, shortGroupBots));
      const complete = forkJoin([
        longGroups.length ? from(queries.fetch(longRowsQuery)) : of([]),
        payouts,
      ]).pipe(
        map(([longRows, amounts]) => {
          const stopLimitOrders = longRows.filter((row) => !isBot(row));
          const botsValue = valueBeforeRows.minus(valueOfRows(prices, stopLimitOrders));
          return toTotal(prices, [...shortGroupBots, ...longRows.filter(isBot)], botsValue, amounts);
        }),
      );
      // There are no further rows to load, or they are cached.
      if (!longGroups.length || queries.read(longRowsQuery)) return complete;
      // Emits nothing if there are stop-limit orders, as the value would be too high.
      const valueOnly = hasOnlyBots().pipe(
        filter(Boolean),
        map((): Total => ({ value: valueBeforeRows.toFixed() })),
      );
      return concat(valueOnly, complete);
    }),
  );
};

const isRowComplete = ({ hm_order_type, investment_amount, profit }: InvestmentRow) =>
  hm_order_type !== undefined && investment_amount !== undefined && profit !== undefined;

const totalOf = ({ prices = {}, bot_account }: FullBalanceSnapshot, app_lang: string): Observable<Total> => {
  const groups = bot_account?.detail ?? [];
  const areRowsComplete = groups.every(
    ({ type, list = [] }) => !botGroups.has(type) || (list as InvestmentRow[]).every(isRowComplete),
  );
  if (areRowsComplete) return totalByRows(groups, prices, app_lang);
  // Without types and amounts in the rows, only the total value can be calculated.
  return valueByGroups(groups, prices).pipe(map((value): Total => ({ value: value.toFixed() })));
};

/**
 * Total value, profit and investment of all running bots. Emits the value first, if the rest takes longer. Views that poll the
 * balances pass `polledBalances` as `getBalances`.
 */
export const botsTotal = (
  app_lang: string,
  getBalances = AssetAPILib.getBalancesFull,
): ServerQuery<Total> => ({
  key: [...botQueryKey, 'total'],
  queryFn: () =>
    getBalances(app_lang).pipe(
      switchMap((snapshot) => {
        if (isGroupUnknown(snapshot, MainGroupTypeEnum.trading_bot))
          throw new Error('The balances of the bots are not loaded yet');
        return totalOf(snapshot, app_lang);
      }),
    ),
});
