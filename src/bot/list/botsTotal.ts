import { catchError, concat, filter, forkJoin, from, map, type Observable, of, switchMap } from 'rxjs';
import { kindOf } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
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
import { botCounts } from './botCounts';
import { botPayouts } from './botPayouts';
import { isLongGroup, loadBotRows, longGroupRows } from './botRows';
import { type Amount, valueByGroups, valueIn } from './valueByGroups';

// The total of all running bots is calculated from the user's balances, which have one row per bot. Two things complicate the sum:
//
// - The rows also include stop-limit orders, which the app doesn't count as bots.
// - Long groups of bots lack most of their rows, which take many requests. Until these are loaded, only the total value of the group
//   is known, including its stop-limit orders.

/** All amounts are in dollars. */
interface Total {
  /** Current value: the investment with its profit. */
  value: string;
  /** Undefined while loading, or if the server omits the types or amounts of the single bots. */
  profit?: string;
  /** Total investment, including what was paid out since. Undefined like `profit`, or if the payouts failed to load. */
  invested?: string;
}

/** The app lists stop-limit orders with the spot orders, not with the bots. */
const isStopLimitOrder = (type: unknown) => kindOf(type)?.isListedWithSpotOrders === true;
const isBot = ({ hm_order_type: type }: InvestmentRow) => !isStopLimitOrder(type);

const amountsOf = (rows: readonly InvestmentRow[], name: 'investment_amount' | 'profit'): Amount[] =>
  rows.map(({ investment_token: coin = '', [name]: amount = Number.NaN }) => ({ coin, amount }));

const valueOfRows = (prices: Prices, rows: readonly InvestmentRow[]) =>
  valueIn(prices, [...amountsOf(rows, 'investment_amount'), ...amountsOf(rows, 'profit')]);

/** Whether the user has no stop-limit orders. False if unknown. */
const hasNoStopLimitOrders = () =>
  from(queries.fetch(botCounts('running'))).pipe(
    map((counts) => counts.every(({ orderType, count }) => !isStopLimitOrder(orderType) || count === 0)),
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
  const longGroups = groups.filter(isLongGroup);
  const shortGroups = groups.filter((group) => !isLongGroup(group));
  const longGroupsValue = valueIn(
    prices,
    longGroups.map(({ total_in_usdt: amount = Number.NaN }) => ({ coin: 'USDT', amount })),
  );
  const longRowsQuery = longGroupRows(longGroups, app_lang);
  // Requested at once, while the rows are loading.
  const payouts = queries.fetch(botPayouts).catch(() => undefined);
  return loadBotRows(shortGroups, app_lang).pipe(
    switchMap((shortRows) => {
      const shortGroupBots = shortRows.filter(isBot);
      // Too high by the stop-limit orders of long groups, which are only known from their rows.
      const provisionalValue = longGroupsValue.plus(valueOfRows(prices, shortGroupBots));
      const complete = forkJoin([
        longGroups.length ? from(queries.fetch(longRowsQuery)) : of([]),
        payouts,
      ]).pipe(
        map(([longRows, amounts]) => {
          const stopLimitOrders = longRows.filter((row) => !isBot(row));
          const botsValue = provisionalValue.minus(valueOfRows(prices, stopLimitOrders));
          return toTotal(prices, [...shortGroupBots, ...longRows.filter(isBot)], botsValue, amounts);
        }),
      );
      const areAllRowsLoaded = !longGroups.length || queries.read(longRowsQuery) !== undefined;
      if (areAllRowsLoaded) return complete;
      // Without stop-limit orders, the provisional value is correct.
      const valueOnly = hasNoStopLimitOrders().pipe(
        filter(Boolean),
        map((): Total => ({ value: provisionalValue.toFixed() })),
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
