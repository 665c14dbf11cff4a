import { catchError, concat, filter, forkJoin, from, map, type Observable, of, switchMap } from 'rxjs';
import { botData } from '@/bot/card/life';
import { isFinancialBotType, kindOf, typesWhere } from '@/bot/kinds/kinds';
import { botQuestions } from '@/bot/live/botOrders';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import { receivedFrom, returnedBySides } from '@/bot/profit/futuresGridProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { numberOf } from '@/network/answer/fields';
import { minute } from '@/network/clock/spans';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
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
import { wholeGroup } from '@/wallet/balances/wholeGroup';
import { botCounts } from './botCounts';
import { queryAllRuningBotOrders } from './listRequests';
import { type Amount, worthByGroups, worthIn } from './worthByGroups';

const allRowsOf = (group: BalanceGroup, app_lang: string) =>
  wholeGroup(group, app_lang).pipe(map((rows) => rows as InvestmentRow[]));

/** Bots that go from one earn product to the next lie with these. They stand among the bots all the same. */
const rowsOf = (group: BalanceGroup, app_lang: string): Observable<InvestmentRow[]> => {
  if (botGroups.has(group.type)) return allRowsOf(group, app_lang);
  if (group.type !== MainGroupTypeEnum.lending) return of([]);
  return allRowsOf(group, app_lang).pipe(
    map((rows) => rows.filter(({ hm_order_type: type }) => isFinancialBotType(type))),
  );
};

const allIn = (groups: readonly BalanceGroup[], app_lang: string): Observable<InvestmentRow[]> =>
  groups.length
    ? forkJoin(groups.map((group) => rowsOf(group, app_lang))).pipe(map((lists) => lists.flat()))
    : of([]);

/** What has left a running bot, as profit or from an ended side of a hedge: so much less of its investment is still in it. */
const paidOutBy = (bot: ExchangeOrder): Amount => {
  // What an ended side had left is worked out; no price changes it any more.
  const hedge = calcGridOrderProfit(bot, undefined).exchangeGridV4FuturesHedgeGridOrder;
  const sides = [hedge?.long, hedge?.short].filter((side) => side !== undefined);
  const grids = [bot.exchangeGridV4FuturesOrder ?? [], sides].flat();
  const amount = grids.length
    ? SafeDecimal.sum(returnedBySides(sides), ...grids.map(receivedFrom))
    : numberOf(botData(bot).profit_withdrawn);
  return { coin: bot.quote, amount };
};

const orderTypes = typesWhere(
  ({ trades, isFinancial, isApart }) => trades === 'pair' && !isFinancial && !isApart,
);
const paidOut: Question<Amount[]> = {
  key: [...botQuestions, 'paidOut'],
  ask: () => queryAllRuningBotOrders({ orderTypes }).pipe(map((bots) => bots.map(paidOutBy))),
  // Only its user moves a bot's money, and each change of a bot has this asked again.
  freshFor: 10 * minute,
};

interface Total {
  value: string;
  /** This and the next one: nothing while they aren't known. */
  profit?: string;
  /** What the bots have cost. */
  invested?: string;
}

const isApart = ({ hm_order_type: type }: InvestmentRow) => kindOf(type)?.isApart === true;

const figureIn = (rows: readonly InvestmentRow[], name: 'investment_amount' | 'profit'): Amount[] =>
  rows.map(({ investment_token: coin = '', [name]: amount = Number.NaN }) => ({ coin, amount }));

const worthOfRows = (prices: Prices, rows: readonly InvestmentRow[]) =>
  worthIn(prices, [...figureIn(rows, 'investment_amount'), ...figureIn(rows, 'profit')]);

/** Groups that don't fit into one answer tell their worth all the same. */
const isLong = ({ type, has_more }: BalanceGroup) => botGroups.has(type) && has_more === true;

/** The rows of long groups: so many requests that they are sent only when a bot has begun or ended, and now and then. */
const longRows = (groups: readonly BalanceGroup[], app_lang: string): Question<InvestmentRow[]> => ({
  key: [...botQuestions, 'longGroups', groups.map(({ type, count }) => `${type} ${count}`)],
  ask: () => allIn(groups, app_lang),
  freshFor: 10 * minute,
});

/** Whether the groups may hold orders that are no bots: only their rows tell of how much. */
const mayHoldOthers = () =>
  from(queries.fetch(botCounts('running'))).pipe(
    map((counts) => counts.some(({ orderType, count }) => kindOf(orderType)?.isApart && count !== 0)),
    catchError(() => of(true)),
  );

const isCounted = ({ hm_order_type, investment_amount, profit }: InvestmentRow) =>
  hm_order_type !== undefined && investment_amount !== undefined && profit !== undefined;

const totalOf = (snapshot: FullBalanceSnapshot, app_lang: string): Observable<Total> => {
  const { prices = {}, bot_account } = snapshot;
  const groups = bot_account?.detail ?? [];
  const isToldByRows = groups.every(
    ({ type, list = [] }) => !botGroups.has(type) || (list as InvestmentRow[]).every(isCounted),
  );
  if (!isToldByRows)
    return worthByGroups(groups, prices).pipe(map((worth): Total => ({ value: worth.toFixed() })));
  const long = groups.filter(isLong);
  const told = worthIn(
    prices,
    long.map(({ total_in_usdt: amount = Number.NaN }) => ({ coin: 'USDT', amount })),
  );
  const question = longRows(long, app_lang);
  const left = queries.fetch(paidOut).catch(() => undefined);
  return allIn(
    groups.filter((group) => !isLong(group)),
    app_lang,
  ).pipe(
    switchMap((shortRows) => {
      const short = shortRows.filter((row) => !isApart(row));
      const worth = told.plus(worthOfRows(prices, short));
      const whole = forkJoin([long.length ? from(queries.fetch(question)) : of([]), left]).pipe(
        map(([rows, amounts]) => {
          const value = worth.minus(worthOfRows(prices, rows.filter(isApart)));
          const bots = [...short, ...rows.filter((row) => !isApart(row))];
          const kept = worthIn(prices, figureIn(bots, 'investment_amount'));
          return {
            value: value.toFixed(),
            profit: value.minus(kept).toFixed(),
            invested: amounts && kept.plus(worthIn(prices, amounts)).toFixed(),
          };
        }),
      );
      if (!long.length || queries.read(question)) return whole;
      const first = mayHoldOthers().pipe(
        filter((mayHold) => !mayHold),
        map((): Total => ({ value: worth.toFixed() })),
      );
      return concat(first, whole);
    }),
  );
};

/** What all running bots are worth together, and what they have brought since they began. */
export const botsTotal = (app_lang: string): Question<Total> => ({
  key: [...botQuestions, 'total'],
  ask: () =>
    AssetAPILib.getBalancesFull(app_lang).pipe(
      switchMap((snapshot) => {
        if (isGroupUnknown(snapshot, MainGroupTypeEnum.trading_bot))
          throw new Error('Nobody has told yet what the bots hold');
        return totalOf(snapshot, app_lang);
      }),
    ),
});
