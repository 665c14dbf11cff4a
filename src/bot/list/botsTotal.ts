import { catchError, concat, filter, forkJoin, from, map, type Observable, of, switchMap } from 'rxjs';
import { isFinancialBotType, kindOf, typesWhere } from '@/bot/kinds/kinds';
import { botQueryKey } from '@/bot/live/botOrders';
import { calcGridOrderProfit as calcBotProfit } from '@/bot/profit/calcGridOrderProfit';
import { userPayoutOf } from '@/bot/profit/futuresGridProfit';
import { paidOutOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf } from '@/bot/read/gridOf';
import { toNumberOrZero } from '@/network/answer/fields';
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
import { queryAllRuningBotOrders } from './listRequests';
import { type Amount, valueByGroups, valueIn } from './valueByGroups';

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

/**
 * Amount paid out by a running bot, as profit or from a closed side of a hedge. The balances contain the rest of its investment.
 */
const payoutOf = (bot: ExchangeOrder): Amount => {
  const { exchangeGridV4FuturesOrder: futuresGrid } = bot;
  const spotGrid = gridOf(bot);
  // Spot grids pay out profit in the quote coin, even if they count in the base coin.
  if (spotGrid) return { coin: bot.quote, amount: toNumberOrZero(spotGrid.profitWithdrawn) };
  if (futuresGrid) return { coin: bot.quote, amount: userPayoutOf(futuresGrid) };
  // The payouts of the other types don't depend on the current price.
  const totals = totalsOf(calcBotProfit(bot, undefined));
  if (!totals) return { coin: bot.quote, amount: 0 };
  // Servers can omit the field if nothing was paid out.
  return { coin: totals.coin, amount: toNumberOrZero(paidOutOf(totals) + totals.returned) };
};

/** Types whose running bots can pay out profit: grids and arbitrage bots, all of which trade a single pair. */
const orderTypes = typesWhere(
  ({ trades, isFinancial, isListedSeparately }) => trades === 'pair' && !isFinancial && !isListedSeparately,
);
const payoutsQuery: ServerQuery<Amount[]> = {
  key: [...botQueryKey, 'paidOut'],
  queryFn: () => queryAllRuningBotOrders({ orderTypes }).pipe(map((bots) => bots.map(payoutOf))),
  // Valid for long, as only the user transfers funds, and each change refreshes the query.
  staleTime: 10 * minute,
};

/** All amounts are in dollars. */
interface Total {
  /** Current value: the investment with its profit. */
  value: string;
  /** Undefined while loading, or if the balances don't identify the bots. */
  profit?: string;
  /** Total investment, including what was paid out since. Undefined like `profit`, or if the payouts failed to load. */
  invested?: string;
}

/** Stop-limit orders: they are in the groups of bots, but don't count as bots. */
const isListedSeparately = ({ hm_order_type: type }: InvestmentRow) =>
  kindOf(type)?.isListedSeparately === true;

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

/** Whether the groups can contain orders that aren't bots, whose value is only known from their rows. */
const mayContainOthers = () =>
  from(queries.fetch(botCounts('running'))).pipe(
    map((counts) =>
      counts.some(({ orderType, count }) => kindOf(orderType)?.isListedSeparately && count !== 0),
    ),
    catchError(() => of(true)),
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
    // Payouts reduce `investment_amount`, so `profit` includes them, and the total investment adds them.
    invested: payouts && investment.plus(valueIn(prices, payouts)).toFixed(),
  };
};

const isRowComplete = ({ hm_order_type, investment_amount, profit }: InvestmentRow) =>
  hm_order_type !== undefined && investment_amount !== undefined && profit !== undefined;

/**
 * Short groups contain all of their rows, long ones only their total value. So the value of both can be emitted first. Profit and
 * investment follow when the rows of the long groups are loaded.
 */
const totalOf = (snapshot: FullBalanceSnapshot, app_lang: string): Observable<Total> => {
  const { prices = {}, bot_account } = snapshot;
  const groups = bot_account?.detail ?? [];
  const areRowsComplete = groups.every(
    ({ type, list = [] }) => !botGroups.has(type) || (list as InvestmentRow[]).every(isRowComplete),
  );
  // The rows don't identify the bots, so only the total value can be calculated.
  if (!areRowsComplete)
    return valueByGroups(groups, prices).pipe(
      map((currentValue): Total => ({ value: currentValue.toFixed() })),
    );
  const longGroups = groups.filter(isLong);
  const shortGroups = groups.filter((group) => !isLong(group));
  const longGroupsValue = valueIn(
    prices,
    longGroups.map(({ total_in_usdt: amount = Number.NaN }) => ({ coin: 'USDT', amount })),
  );
  const longRowsQuery = longGroupRows(longGroups, app_lang);
  const payouts = queries.fetch(payoutsQuery).catch(() => undefined);
  return loadAllRows(shortGroups, app_lang).pipe(
    switchMap((shortRows) => {
      const shortGroupBots = shortRows.filter((row) => !isListedSeparately(row));
      const currentValue = longGroupsValue.plus(valueOfRows(prices, shortGroupBots));
      const complete = forkJoin([
        longGroups.length ? from(queries.fetch(longRowsQuery)) : of([]),
        payouts,
      ]).pipe(
        map(([longRows, amounts]) => {
          // The value of long groups includes orders that aren't bots.
          const value = currentValue.minus(valueOfRows(prices, longRows.filter(isListedSeparately)));
          const longGroupBots = longRows.filter((row) => !isListedSeparately(row));
          return toTotal(prices, [...shortGroupBots, ...longGroupBots], value, amounts);
        }),
      );
      // There is nothing to wait for, or the rows are cached.
      if (!longGroups.length || queries.read(longRowsQuery)) return complete;
      const valueOnly = mayContainOthers().pipe(
        filter((mayContain) => !mayContain),
        map((): Total => ({ value: currentValue.toFixed() })),
      );
      return concat(valueOnly, complete);
    }),
  );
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
