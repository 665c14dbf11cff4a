// Spare: part of this area's interface, but no page uses it at present. The server supports these requests.

import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { portfolioUrl } from '@/bot/change/portfolioSettings';
import { botUrl } from '@/bot/kinds/botPaths';
import { type OrderCount, toCounts } from '@/bot/list/botCounts';
import { toOptionalText, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  queryWithBody,
  rawToken,
  sendChange,
  sendQuery,
} from '@/network/request/requests';

/** Closes a hedge, which has a path of its own. */
export const hedgeGridCloseOrder = ({ id, data }: { id: string; data: Fields }, requestId?: string) => {
  const orderType = ExchangeOrderType.gridV4FuturesHedgeGrid;
  return sendChange(`${hosts().tradingBotApiHost}/${orderType}/${id}/cancel/`, data, {
    once: requestId,
  }).pipe(map((reply) => ({ orderType, id, data: reply })));
};

/** Closes all running bots that match the request, such as those with its `hm_order_type`, `base` and `quote`. */
export const cancelAllOrder = (request: Fields, requestId?: string): Observable<unknown> =>
  sendChange(`${hosts().TRADE_HOST}/order/cancel_all`, request, { ...rawToken, once: requestId });

export const queryBotOrderCount = (): Observable<OrderCount[]> =>
  sendQuery(`${hosts().TRADE_HOST}/orders/statistical/quantity/`, {}, rawToken).pipe(map(toCounts));

/** Maximum quantity of each order of a new grid, in the base coin. */
export const queryGridMaxPerVolume = (query: Fields, type: string): Observable<string | undefined> =>
  sendQuery(botUrl('gridSettings', type, 'max_per_volume/'), query).pipe(
    map((response) => toOptionalText(toRecordOrEmpty(response).per_volume)),
  );

/** Minimum investment in a martingale with several coins. */
export const queryMTGMultiMinInvest = (request: Fields): Observable<string | undefined> =>
  queryWithBody(botUrl('create', ExchangeOrderType.martingale, 'check/'), request, {
    authType: AuthType.Access,
  }).pipe(map((response) => toOptionalText(toRecordOrEmpty(response).min_investment)));

/** Renames a smart rebalancing bot (SR). */
export const modifySRBotName = (
  user_order_name: string,
  type: string,
  id: string,
  requestId?: string,
): Observable<string | undefined> =>
  sendChange(portfolioUrl(type, id, 'rename'), { user_order_name }, { ...rawToken, once: requestId }).pipe(
    map((response) => toOptionalText(toRecordOrEmpty(response).user_order_name)),
  );
