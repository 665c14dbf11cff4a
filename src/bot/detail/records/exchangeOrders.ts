import { map, type Observable } from 'rxjs';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { botUrl, usesNewerService } from '@/bot/kinds/botPaths';
import { displayOf } from '@/market/pair/displayOf';
import {
  type Data,
  requireList,
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalId,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { hosts, omitEmptyFields, rawToken, sendQuery } from '@/network/request/requests';
import { convertState, isRunningServerState } from '@/order/orderState';
import type { CustomOrder, SpotOrder } from '@/spot/orders/SpotOrder';

// Orders that a bot places on the market, in the same form as manual orders. For the trades of grids see `pairedOrders.ts`.
//
// Pages only show their sides, amounts, prices and fees. No page reads `state` and `isRunning`, which only complete a `SpotOrder`.

const upperCaseText = (value: unknown) => toOptionalText(value)?.toUpperCase() ?? '';

/** Fields that only some sources have, or that replace the usual ones. */
interface AdditionalFields {
  /** Amounts, prices and fees, in `exchangeCustomOrder`. */
  tradeFields: Partial<CustomOrder>;
  /** Fields of the order itself, such as its state. */
  orderFields?: Partial<SpotOrder>;
}

/** Converts an order of a bot. */
export const convertOrder = (order: Data, { tradeFields, orderFields }: AdditionalFields): SpotOrder => {
  const [base, quote] = [String(order.base ?? ''), String(order.quote ?? '')];
  const { baseDisplay, isLeverage } = displayOf(base, quote);
  const type = order.type as SpotOrder['orderType'];
  // Simplified, as no page reads the state: cancelled orders count as filled, even without a trade.
  const hasFills = true;
  const filled_amount = toNumberOrNaN(order.filled);
  // Both are 0 for an order without trades, which has no cost or average price.
  const filled_value = filled_amount && toNumberOrNaN(order.cost);
  const average = filled_amount && new SafeDecimal(filled_value).div(filled_amount).toNumber();
  return {
    id: toOptionalId(order.exchange_order_id) ?? '',
    orderType: type,
    base,
    quote,
    symbol: toOptionalText(order.symbol) ?? `${base}/${quote}`,
    baseDisplay,
    isLeverage,
    timestamp: toTimestamp(order.timestamp),
    lastTradeTime: toTimestamp(order.last_trade_timestamp ?? order.lastTradeTimestamp) || undefined,
    state: convertState(order.status, hasFills),
    isRunning: false,
    originOrderData: order,
    ...orderFields,
    exchangeCustomOrder: {
      side: String(order.side ?? ''),
      type,
      price: toNumberOrNaN(order.price),
      amount: toNumberOrNaN(order.amount),
      avgDealPrice: average,
      filled_amount,
      filled_value,
      fee: toNumberOrNaN(order.fee),
      feeCoin: upperCaseText(order.fee_coin),
      source: '',
      ...tradeFields,
    },
  };
};

/** Converts an open order. The response contains no fee. */
const toOpenOrder = (order: Data) =>
  convertOrder(order, {
    tradeFields: { fee: 0, feeCoin: '' },
    orderFields: {
      state: ExchangeOrderStatus.submitted,
      isRunning: isRunningServerState(order.status),
      tag: toOptionalText(order.tag),
    },
  });

/** Converts an executed order, such as one of a grid's trades. */
export const toBotOrder = (order: Data) =>
  convertOrder(order, {
    tradeFields: {
      feeRefund: toNumberOrZero(order.fee_income_cost),
      feeRefundCoin: upperCaseText(order.fee_income_coin),
    },
  });

/** Converts an order from the list of completed ones. */
export const toCompletedOrder = (order: Data) =>
  convertOrder(order, {
    tradeFields: {
      avgDealPrice: toNumberOrNaN(order.average),
      feeInQuote: toNumberOrNaN(order.fee_in_quote),
      feeRefund: toNumberOrZero(order.fee_refund_in_quote),
    },
    orderFields: {
      exchange: toOptionalText(order.exchange),
      ...(order.status === ExchangeOrderStatus.closed && { state: ExchangeOrderStatus.closed }),
    },
  });

/** Completed orders of a bot, running or not. `tag` selects those with one purpose. */
export const _queryGridOrderClosedOrdersWithRestApi = (
  id: string,
  type: string,
  tag?: string,
): Observable<SpotOrder[]> =>
  sendQuery(botUrl('completedOrders', type, `${id}/closed_exchange_orders/`), omitEmptyFields({ tag })).pipe(
    map((response) => toRecordList(toRecordOrEmpty(response).results).map(toCompletedOrder)),
  );

/** Only the completed orders that closed the bot, by selling its coins. */
export const queryBotExchangeCloseOrderList = (id: string, type: string, tag = 'close_position') =>
  _queryGridOrderClosedOrdersWithRestApi(id, type, tag);

/** Open orders of a bot. `trend`: "long" or "short", for one of the two grids of a hedge. */
export const _queryGridOrderOpenOrdersWithRestApi = (
  id: string,
  type: string,
  trend?: string,
): Observable<SpotOrder[]> =>
  sendQuery(
    botUrl('ordersAndTrades', type, `${id}/open_exchange_orders/`),
    usesNewerService('ordersAndTrades', type) ? omitEmptyFields({ trend }) : {},
  ).pipe(map((orders) => toRecordList(orders).map(toOpenOrder)));

/** Trades of an order that is filled in parts, such as a recurring plan. */
export const queryDCACustomOrders = (id: string, pageToken?: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/${id}/exchange_orders/`,
    omitEmptyFields({ page_token: pageToken }),
    rawToken,
  ).pipe(
    map((response) => ({
      next_page_token: toPageCursor(toRecordOrEmpty(response).next_page_token),
      results: toRecordList(toRecordOrEmpty(response).results).map(toBotOrder),
    })),
  );

/** Rounds of a bot, latest first. Returned as `pairedOrderList`, like the trades of a grid. */
export const roundsOf = <Round>(
  type: string,
  query: { orderId: string; pageToken?: string; base?: string },
  convert: (round: Data) => Round,
) =>
  sendQuery(
    botUrl('detail', type, `${query.orderId}/rounds/`),
    omitEmptyFields({ page_token: query.pageToken, base: query.base }),
    usesNewerService('detail', type) ? {} : rawToken,
  ).pipe(
    map((response) => ({
      nextPageToken: toPageCursor(toRecordOrEmpty(response).next_page_token) ?? null,
      pairedOrderList: requireList(response, 'results').map(convert),
    })),
  );
