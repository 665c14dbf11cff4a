// Requests for lists and records of bots. The server supports them, but no page uses them at present. `rawToken` is for older
// services, which expect the access token without "Bearer ".

import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type BotOrderReference, recordsFrom, toRecordPage } from '@/bot/detail/records/recordRequests';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import { type BotListFilter, filterFields, type OrderPage, toOrderPage } from '@/bot/list/listRequests';
import { toRecordList } from '@/network/answer/fields';
import { type Fields, hosts, omitEmptyFields, rawToken, sendQuery } from '@/network/request/requests';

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

/** Requests a summary of a bot's results in a `period`. */
export const queryGridOverview = recordsFrom('newerService', 'overview');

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
