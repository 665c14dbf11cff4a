import { catchError, forkJoin, map, type Observable, of } from 'rxjs';
import { convertBots } from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { toNumberOrNaN, toRecordOrEmpty } from '@/network/answer/fields';
import { hosts, omitEmptyFields, rawToken, sendQuery } from '@/network/request/requests';
import { queryBotsOrFallback } from './queryBotsOrFallback';

// Lists of bots from the exchange's first service for bots. The server still supports it, but no page uses these requests at present.
// `rawToken`: the service expects the access token without "Bearer ".

interface ClassicQuery {
  /** From 0. */
  pageNo?: number;
  /** Rows per page. */
  pageNum?: number;
  /** "running" or "finished". */
  status: string;
  base?: string;
  quote?: string;
  orderType?: string;
}

const pairFields = (base?: string, quote?: string) => (base && quote ? { base, quote } : {});

/** Number of classic bots. 0 after an error, and for markets without such bots. */
export const _queryBotOrderCountByStatusWithRestApi = (
  { status, base, quote, orderType }: ClassicQuery,
  exchange?: string,
): Observable<number> =>
  queryBotsOrFallback(
    () =>
      sendQuery(
        `${hosts().TRADE_HOST}/order/order_count`,
        { status, ...omitEmptyFields({ exchange, hm_order_type: orderType }), ...pairFields(base, quote) },
        rawToken,
      ).pipe(map((response) => toNumberOrNaN(toRecordOrEmpty(response).total))),
    0,
    exchange,
  ).pipe(catchError(() => of(0)));

/** Classic bots by page number. */
export const _queryBotOrderByStatusWithRestApiV2 = (
  { pageNo = 0, pageNum = 20, status, base, quote, orderType }: ClassicQuery,
  exchange?: string,
): Observable<ExchangeOrder[]> =>
  queryBotsOrFallback(
    () =>
      sendQuery(
        `${hosts().TRADE_HOST}/order/basic_infos`,
        {
          pgno: pageNo,
          pgnm: pageNum,
          status,
          ...omitEmptyFields({ exchange, hm_order_type: orderType }),
          ...pairFields(base, quote),
        },
        rawToken,
      ).pipe(map((orders) => convertBots(orders))),
    [],
    exchange,
  );

/** Like `_queryBotOrderByStatusWithRestApiV2`, but returns an empty list after an error. */
export const _queryBotOrderByStatusWithRestApi = (query: ClassicQuery, exchange?: string) =>
  _queryBotOrderByStatusWithRestApiV2(query, exchange).pipe(catchError(() => of([])));

/** Up to 20 running bots, followed by up to 20 closed ones, with their profit if prices are known. */
export const getQueryByStatusMarketBotOrders = (exchange?: string): Observable<ExchangeOrder[]> =>
  forkJoin(
    ['running', 'finished'].map((status) => _queryBotOrderByStatusWithRestApi({ status }, exchange)),
  ).pipe(
    map((lists) => {
      const tickers = getTickerSocket().tickersOf();
      return lists
        .flat()
        .map((order) => calcGridOrderProfit(order, tickers.get(order.symbol)?.latest ?? 0, tickers));
    }),
  );
