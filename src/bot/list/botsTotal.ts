import { catchError, EMPTY, expand, forkJoin, from, map, type Observable, of, reduce, switchMap } from 'rxjs';
import { faceOf } from '@/bot/card/faces';
import { dataOf } from '@/bot/card/life';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { Question } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { queryAllBotOrdersV5 } from '@/trade_api/bots/botLists';
import { kindOf, typesWhere } from '@/trade_api/kinds/kinds';
import { botQuestions } from '@/trade_api/live/botOrders';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { numberOf } from '@/trade_api/orders/fields';
import { isOrderKind } from '@/trade_api/orders/innerRecords';
import { takenOutOf } from '@/trade_api/profit/takenOut';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import {
  type BalanceGroup,
  botGroups,
  type InvestmentRow,
  type Prices,
} from '@/wallet/balances/balanceRecords';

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

/** What the balances don't tell of a running bot. */
interface Past {
  id: string;
  /** Profit that it has paid out, in its quote coin. */
  paidOut: { coin: string; amount: Numeric };
  /** What it has cost in US dollars, where its profit is counted in these. */
  dollarCost?: number;
}

const pastOf = (bot: ExchangeOrder): Past => {
  const { id, quote: coin, exchangeGridV4FuturesOrder: grid } = bot;
  // What older kinds have paid out is part of the profit that their records tell, but not of their balances.
  const amount = takenOutOf(bot) || numberOf(dataOf(bot).profit_withdrawn);
  return { id, paidOut: { coin, amount }, dollarCost: grid?.locked_order ? grid.usdt_investment : undefined };
};

const orderTypes = typesWhere(({ trades, isFinancial }) => trades === 'pair' && !isFinancial);
const pageOf = (pageToken?: string) => queryAllBotOrdersV5({ status: 'running', orderTypes, pageToken });
const pasts: Question<Past[]> = {
  key: [...botQuestions, 'pasts'],
  ask: () =>
    pageOf().pipe(
      expand(({ nextPageToken: next }) => (next ? pageOf(next) : EMPTY)),
      reduce((known: Past[], { orders }) => [...known, ...orders.map(pastOf)], []),
    ),
  // Only its user moves a bot's money, and each change of a bot has this asked again.
  freshFor: 600_000,
};

interface Total {
  value: string;
  invested: string;
  /** Nothing while what was paid out isn't known. */
  profit?: string;
}

/** In US dollars. */
export const totalOf = (rows: readonly InvestmentRow[], prices: Prices, known?: readonly Past[]): Total => {
  const past = new Map(known?.map((one) => [one.id, one]));
  const worthOf = (amount: Numeric = 0, coin = '') =>
    new SafeDecimal(amount).times(prices[coin]?.price_in_usd ?? 0);
  const bots = rows
    .filter(({ hm_order_type: type }) => !kindOf(type)?.isApart)
    .map(({ hm_order_id, hm_order_type: type, investment_token: coin, investment_amount, profit }) => {
      const { paidOut, dollarCost } = past.get(String(hm_order_id)) ?? {};
      const invested = dollarCost ? new SafeDecimal(dollarCost) : worthOf(investment_amount, coin);
      const value = worthOf(investment_amount, coin).plus(worthOf(profit, coin));
      // Orders that only buy or sell earn nothing, whatever becomes of the price.
      const earns = !isOrderKind(type) || faceOf({ orderType: type })?.total !== undefined;
      const gained = value.minus(invested).plus(worthOf(paidOut?.amount, paidOut?.coin));
      return { value, invested, profit: earns ? gained : new SafeDecimal(0) };
    });
  const sumOf = (name: 'value' | 'invested' | 'profit') =>
    SafeDecimal.sum(0, ...bots.map((bot) => bot[name])).toFixed();
  return { value: sumOf('value'), invested: sumOf('invested'), profit: known && sumOf('profit') };
};

/** What all running bots are worth together, and what they have brought since they began. */
export const botsTotal = (app_lang: string): Question<Total> => ({
  key: [...botQuestions, 'total'],
  ask: () =>
    AssetAPILib.getBalancesFull(app_lang).pipe(
      switchMap(({ prices = {}, bot_account }) => {
        const groups = bot_account?.detail?.filter(({ type }) => botGroups.has(type)) ?? [];
        const rows = groups.length ? forkJoin(groups.map((group) => rowsOf(group, app_lang))) : of([]);
        const known = from(queries.fetch(pasts)).pipe(catchError(() => of(undefined)));
        return forkJoin([rows, known]).pipe(map(([lists, past]) => totalOf(lists.flat(), prices, past)));
      }),
    ),
});
