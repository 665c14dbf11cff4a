import { catchError, forkJoin, from, map, type Observable, of, switchMap } from 'rxjs';
import { dataOf } from '@/bot/card/life';
import { numberOf } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { queryAllRuningBotOrders } from '@/trade_api/bots/botLists';
import { isFinancialBotType, kindOf, typesWhere } from '@/trade_api/kinds/kinds';
import { botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { worthOf as exactWorth } from '@/trade_api/profit/figures';
import { receivedFrom } from '@/trade_api/profit/futuresGridProfit';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import {
  type BalanceGroup,
  botGroups,
  type InvestmentRow,
  isGroupUnknown,
  MainGroupTypeEnum,
  type Prices,
} from '@/wallet/balances/balanceRecords';
import { wholeGroup } from '@/wallet/balances/wholeGroup';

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

interface Amount {
  coin: string;
  amount: Numeric;
}

/** Profit that has left a running bot: so much less of its investment is still in it. */
const paidOutBy = (bot: ExchangeOrder): Amount => {
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const grids = [bot.exchangeGridV4FuturesOrder, hedge?.long, hedge?.short].flatMap((grid) => grid ?? []);
  const amount = grids.length
    ? SafeDecimal.sum(0, ...grids.map(receivedFrom))
    : numberOf(dataOf(bot).profit_withdrawn);
  return { coin: bot.quote, amount };
};

const orderTypes = typesWhere(
  ({ trades, isFinancial, isApart }) => trades === 'pair' && !isFinancial && !isApart,
);
const paidOut: Question<Amount[]> = {
  key: [...botQuestions, 'paidOut'],
  ask: () => queryAllRuningBotOrders({ orderTypes }).pipe(map((bots) => bots.map(paidOutBy))),
  // Only its user moves a bot's money, and each change of a bot has this asked again.
  freshFor: 600_000,
};

interface Total {
  value: string;
  profit: string;
  /** What the bots have cost; nothing while that isn't known. */
  invested?: string;
}

/** In US dollars. */
const totalOf = (rows: readonly InvestmentRow[], prices: Prices, left?: readonly Amount[]): Total => {
  const worthOf = ({ coin, amount }: Amount) => exactWorth(amount, prices[coin]?.price_in_usd ?? Number.NaN);
  const sumOf = (amounts: readonly Amount[]) => SafeDecimal.sum(0, ...amounts.map(worthOf));
  const bots = rows.filter(({ hm_order_type: type }) => !kindOf(type)?.isApart);
  const amountsOf = (name: 'investment_amount' | 'profit') =>
    bots.map(({ investment_token: coin = '', [name]: amount = Number.NaN }) => ({ coin, amount }));
  const [kept, profit] = [sumOf(amountsOf('investment_amount')), sumOf(amountsOf('profit'))];
  return {
    value: kept.plus(profit).toFixed(),
    profit: profit.toFixed(),
    invested: left && kept.plus(sumOf(left)).toFixed(),
  };
};

/** What all running bots are worth together, and what they have brought since they began. */
export const botsTotal = (app_lang: string): Question<Total> => ({
  key: [...botQuestions, 'total'],
  ask: () =>
    AssetAPILib.getBalancesFull(app_lang).pipe(
      switchMap((snapshot) => {
        if (isGroupUnknown(snapshot, MainGroupTypeEnum.trading_bot))
          throw new Error('Nobody has told yet what the bots hold');
        const { prices = {}, bot_account } = snapshot;
        const groups = bot_account?.detail ?? [];
        const rows = groups.length ? forkJoin(groups.map((group) => rowsOf(group, app_lang))) : of([]);
        const left = from(queries.fetch(paidOut)).pipe(catchError(() => of(undefined)));
        return forkJoin([rows, left]).pipe(map(([lists, amounts]) => totalOf(lists.flat(), prices, amounts)));
      }),
    ),
});
