// Requests for lists and records of bots. The server supports them, but no page uses them at present. "Classic bots" are those of
// the exchange's first service for bots. `rawToken` is for older services, which expect the access token without "Bearer ".

import {
  catchError,
  endWith,
  forkJoin,
  map,
  type Observable,
  of,
  startWith,
  switchMap,
  takeWhile,
} from 'rxjs';
import { ExchangeOrderStatus, ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  _queryGridOrderOpenOrdersWithRestApi,
  convertOrder,
  _queryGridOrderClosedOrdersWithRestApi,
  roundsOf,
  toBotOrder,
  toCompletedOrder,
} from '@/bot/detail/records/exchangeOrders';
import { type BotOrderReference, recordsFrom, toRecordPage } from '@/bot/detail/records/recordRequests';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import {
  type BotListFilter,
  convertBots,
  filterFields,
  type OrderPage,
  toOrderPage,
} from '@/bot/list/listRequests';
import { calcGridOrderProfit } from '@/bot/profit/calcGridOrderProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import {
  type Data,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { type Fields, hosts, omitEmptyFields, poll, rawToken, sendQuery } from '@/network/request/requests';
import { askForClassicBots } from '@/spot/spare/spotRequests';

/** Profit chart from the older service. */
export const queryGridProBalanceSequenceV2 = (type: string, id: string) =>
  sendQuery(`${hosts().TRADE_HOST}/orders/${type}/${id}/history_chart/`, {}, rawToken).pipe(
    map((points) =>
      toRecordList(points).map((point) => ({
        time_block: point.timestamp,
        profit: point.staking_profit,
        balance: point.total_balance,
        transactions: 0,
        investment: point.investment,
        quote_price: point.quote_price,
        extra_margin: point.extra_margin,
      })),
    ),
  );

/** One page of a bot's past transfers. */
export const queryTransferRecordV3 = ({ orderType, orderId, ...query }: BotOrderReference & Fields) =>
  sendQuery(
    botUrl('transfer_history', orderType, `${orderId}/transfer_history/`),
    omitEmptyFields(query),
    extraCredentialsOf(orderType),
  ).pipe(map(toRecordPage));

/** Past transfers of a hedge. */
export const hedgeGridTransferProfit = (id: string, query: Fields) =>
  sendQuery(
    `${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV4FuturesHedgeGrid}/${id}/transfer/`,
    query,
  ).pipe(map(toRecordPage));

/** Summary of a bot's results in the requested `period`, from the newer service (`pages`). */
export const queryGridOverview = recordsFrom('pages', 'overview');

/** Like `queryAllBotOrdersV5`, but from the older service, which supports fewer filters. */
export const queryAllBotOrdersV4 = (filter: BotListFilter = {}): Observable<OrderPage> => {
  const { orderTypes, exchange, status, pageToken, pair, copyType } = filter;
  const fields = filterFields({ orderTypes, exchange, status, pageToken, pair, copyType });
  return sendQuery(`${hosts().TRADE_HOST}/orders/v2/`, fields).pipe(map(toOrderPage));
};

/** Like `queryAllBotOrdersV4`, but from its predecessor, which can also list the bots of a single type. */
export const getQueryAllMarketBotOrdersMoreV3 = ({
  orderType,
  ...filter
}: BotListFilter & { orderType?: string }): Observable<OrderPage> =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${orderType ? `${orderType}/` : ''}`,
    filterFields(filter),
    rawToken,
  ).pipe(map(toOrderPage));

/** Number of classic bots. 0 after an error, and for markets without such bots. */
export const _queryBotOrderCountByStatusWithRestApi = (
  { status, base, quote, orderType }: ClassicQuery,
  exchange?: string,
): Observable<number> =>
  askForClassicBots(
    () =>
      sendQuery(
        `${hosts().TRADE_HOST}/order/order_count`,
        { status, ...omitEmptyFields({ exchange, hm_order_type: orderType }), ...pairFields(base, quote) },
        rawToken,
      ).pipe(map((response) => toNumberOrNaN(toRecordOrEmpty(response).total))),
    0,
    exchange,
  ).pipe(catchError(() => of(0)));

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

/** Like `_queryBotOrderByStatusWithRestApiV2`, but returns an empty list after an error. */
export const _queryBotOrderByStatusWithRestApi = (query: ClassicQuery, exchange?: string) =>
  _queryBotOrderByStatusWithRestApiV2(query, exchange).pipe(catchError(() => of([])));

/** Classic bots by page number. */
export const _queryBotOrderByStatusWithRestApiV2 = (
  { pageNo = 0, pageNum = 20, status, base, quote, orderType }: ClassicQuery,
  exchange?: string,
): Observable<ExchangeOrder[]> =>
  askForClassicBots(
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

export interface ClassicQuery {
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

export const pairFields = (base?: string, quote?: string) => (base && quote ? { base, quote } : {});

/** Polls the open orders of a bot. */
export const getQueryGridOpenOrdersObservable = (id: string, type: string) =>
  poll(5000, () => _queryGridOrderOpenOrdersWithRestApi(id, type));

/** One page of the orders of a recurring plan. `pgno` starts with 0, and `pgnm` is the number of rows. */
export const queryAIPOrTWAPCustomOrdersOnce = (
  id: string,
  pgno = 0,
  pgnm = 10,
): Observable<ExchangeOrder[]> =>
  askForClassicBots(
    () =>
      sendQuery(`${hosts().TRADE_HOST}/order/${id}/exchange_orders`, { pgno, pgnm }, rawToken).pipe(
        map((orders) => toRecordList(orders).map(toBotOrder)),
      ),
    [],
  );

/** One page of the user's stop-limit orders, which the server keeps as bots. */
export const querySLProOrderList = ({
  keyId,
  exchange,
  status,
  pageToken,
  base,
  quote,
}: Partial<
  Record<'keyId' | 'exchange' | 'status' | 'pageToken' | 'base' | 'quote', string>
>): Observable<OrderPage> =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${ExchangeOrderType.SL_Pro}/`,
    omitEmptyFields({
      key_id: keyId,
      exchange,
      status,
      page_token: pageToken,
      ...(base && quote ? { base, quote } : {}),
    }),
    rawToken,
  ).pipe(map(toOrderPage));

/** Converts an order that a signal has triggered. */
const toAlertOrder = (order: Data, quote: string) =>
  convertOrder(
    { ...order, quote, type: ExchangeOrderType.limit },
    {
      tradeFields: {
        price: toNumberOrNaN(order.alert_price),
        filled_amount: toNumberOrNaN(order.traded_amount),
        filled_value: toNumberOrNaN(order.traded_cost),
        avgDealPrice: toNumberOrNaN(order.average_price),
        feeInQuote: toNumberOrNaN(order.fee_in_quote),
        triggerSource: toOptionalText(order.trigger_source),
      },
      orderFields: {
        id: String(order.hm_order_id),
        timestamp: toTimestamp(order.create_time),
        state: ExchangeOrderStatus.closed,
      },
    },
  );

/** Converts the common fields of a round. */
const toRound = (round: Data) => {
  const [base, quote] = [String(round.base), String(round.quote)];
  return {
    round: round.round,
    base,
    quote,
    baseDisplay: SymbolDataProvider.getCoinDisplay(base),
    startTime: round.start_time,
    finishTime: round.finish_time,
    status: round.status,
  };
};

const toSmartCopyRound = (round: Data) => ({
  ...toRound(round),
  exchangeOrders: toRecordList(round.alert_orders).map((order) => toAlertOrder(order, String(round.quote))),
  profit: round.profit,
  nominalLeverage: round.nominal_leverage,
});

const toMartingaleRound = (round: Data) => ({
  ...toRound(round),
  exchangeOrders: toRecordList(round.exchange_orders).map(toCompletedOrder),
  adjustInvestment: round.adjust_investment,
  adjustInvestmentAmount: round.adjust_investment_amount,
  adjustInvestmentNominalAmount: round.adjust_investment_nominal_amount,
});

/** Rounds of copied signals, from opening to closing a position. */
export const querySmartCopyRounds = (query: { orderId: string; pageToken?: string }) =>
  roundsOf(ExchangeOrderType.SC, query, toSmartCopyRound);

/** Rounds of a martingale. `base`: selects one coin. */
export const queryMTGRoundList = (query: { orderId: string; pageToken?: string; base?: string }) =>
  roundsOf(ExchangeOrderType.martingale, query, toMartingaleRound);

/** Marks the end of the polling. Without it, the observable would go on waiting for `refreshRightNow`. */
const stopped = Symbol('over');

/** Polls the completed orders of a grid until its page is stopped. Refreshes immediately after a change. */
export const getQueryGridCloseOrdersObservable = (
  adapter: { stopRefreshGridDetail: boolean; refreshRightNow: Observable<void> },
  id: string,
  type: string,
) => {
  const polling = poll(
    5000,
    () => _queryGridOrderClosedOrdersWithRestApi(id, type),
    () => !adapter.stopRefreshGridDetail,
  );
  return adapter.refreshRightNow.pipe(
    startWith(undefined),
    switchMap(() => polling.pipe(endWith(stopped))),
    takeWhile((orders) => orders !== stopped),
  );
};
