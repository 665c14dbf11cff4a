import { map, type Observable, type Subject } from 'rxjs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeOrderStatus, ExchangeOrderType } from '../orderTypes';
import { displayOf } from '../orders/displayOf';
import type { ExchangeOrder } from '../orders/ExchangeOrder';
import { type Data, numberOf, recordsOf, textOf } from '../orders/fields';
import { convertState, isRunningState } from '../orders/orderState';
import type { CustomOrder } from '../orders/spotOrder';
import { ask, given, hosts, poll, rawToken } from '../requests';
import { type OrderPage, toPage } from './botLists';
import { botUrl, isNewer } from './botPaths';

// The orders that a bot places at the market, as records of the same form as orders by hand.

const upper = (value: unknown) => textOf(value)?.toUpperCase() ?? '';

/** What all of them have; each source adds what it knows. */
const convertOrder = (
  order: Data,
  inner: Partial<CustomOrder>,
  more: Partial<ExchangeOrder>,
): ExchangeOrder => {
  const [base, quote] = [String(order.base ?? ''), String(order.quote ?? '')];
  const { baseDisplay, isLeverage } = displayOf(base, quote);
  const type = order.type as ExchangeOrderType;
  const filled_amount = numberOf(order.filled);
  const filled_value = numberOf(order.cost);
  const average = filled_amount ? new SafeDecimal(filled_value).div(filled_amount).toNumber() : 0;
  return {
    id: String(order.exchange_order_id),
    orderType: type,
    base,
    quote,
    symbol: textOf(order.symbol) ?? `${base}/${quote}`,
    baseDisplay,
    isLeverage,
    timestamp: numberOf(order.timestamp),
    lastTradeTime: numberOf(order.last_trade_timestamp ?? order.lastTradeTimestamp) || undefined,
    state: convertState(order.status, true),
    isRunning: false,
    originOrderData: order,
    ...more,
    exchangeCustomOrder: {
      side: String(order.side ?? ''),
      type,
      price: numberOf(order.price),
      amount: numberOf(order.amount),
      avgDealPrice: average,
      filled_amount,
      filled_value,
      fee: numberOf(order.fee),
      feeCoin: upper(order.fee_coin),
      source: '',
      ...inner,
    },
  };
};

const toWaiting = (order: Data) =>
  convertOrder(
    order,
    { fee: 0, feeCoin: '' },
    {
      state: ExchangeOrderStatus.submitted,
      isRunning: isRunningState(convertState(order.status, numberOf(order.filled) > 0)),
      tag: textOf(order.tag),
    },
  );

const toScheduled = (order: Data) =>
  convertOrder(
    order,
    { feeRefund: numberOf(order.fee_income_cost), feeRefundCoin: upper(order.fee_income_coin) },
    {},
  );

const toClosing = (order: Data) =>
  convertOrder(
    order,
    {
      avgDealPrice: numberOf(order.average),
      feeInQuote: numberOf(order.fee_in_quote),
      feeRefund: numberOf(order.fee_refund_in_quote),
    },
    { exchange: textOf(order.exchange) },
  );

/** The orders of a bot that wait at the market. */
export const _queryGridOrderOpenOrdersWithRestApi = (
  id: string,
  type: string,
  trend?: string,
): Observable<ExchangeOrder[]> =>
  ask(
    botUrl('openOrders', type, `${id}/open_exchange_orders/`),
    isNewer('openOrders', type) ? given({ trend }) : {},
  ).pipe(map((orders) => recordsOf(orders).map(toWaiting)));

export interface PairedOrder {
  buyOrder?: ExchangeOrder;
  sellOrder?: ExchangeOrder;
  /** Of both together, after fees. */
  profit: number;
  origin: Data;
}

const toPaired = (pair: Data): PairedOrder => {
  const [buyOrder, sellOrder] = [pair.buy_order, pair.sell_order].map((order) => {
    const [record] = recordsOf([order]);
    return record && { ...toScheduled(record), tag: textOf(record.tag) };
  });
  return { buyOrder, sellOrder, profit: numberOf(pair.profit), origin: pair };
};

/** What a grid has bought and sold, each sale with its purchase. */
export const queryGridPairedCloseOrderListV2 = ({
  orderType,
  orderId,
  pageToken,
  limit,
  only_paired,
  trend,
}: {
  orderType: string;
  orderId: string;
  pageToken?: string;
  limit?: number;
  only_paired?: boolean;
  trend?: string;
}): Observable<{ pairedOrderList: PairedOrder[]; nextPageToken: string | null }> =>
  ask<Data>(
    botUrl('openOrders', orderType, `${orderId}/paired_exchange_orders/`),
    given({
      page_token: pageToken,
      limit,
      only_paired,
      trend: isNewer('openOrders', orderType) ? trend : undefined,
    }),
  ).pipe(
    map((data) => ({
      pairedOrderList: recordsOf(data.results).map(toPaired),
      nextPageToken: textOf(data.next_page_token) ?? null,
    })),
  );

export const queryAIPOrTWAPCustomOrdersOnce = (
  id: string,
  pgno = 0,
  pgnm = 10,
): Observable<ExchangeOrder[]> =>
  ask(`${hosts().TRADE_HOST}/order/${id}/exchange_orders`, { pgno, pgnm }, rawToken).pipe(
    map((orders) => recordsOf(orders).map(toScheduled)),
  );

export const queryDCACustomOrders = (id: string, pageToken?: string) =>
  ask<Data>(
    `${hosts().TRADE_HOST}/orders/${id}/exchange_orders/`,
    given({ page_token: pageToken }),
    rawToken,
  ).pipe(
    map((data) => ({
      next_page_token: data.next_page_token,
      previous_page_token: data.previous_page_token,
      results: recordsOf(data.results).map(toScheduled),
    })),
  );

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
  ask<Data>(
    `${hosts().TRADE_HOST}/orders/${ExchangeOrderType.SL_Pro}/`,
    given({
      key_id: keyId,
      exchange,
      status,
      page_token: pageToken,
      ...(base && quote ? { base, quote } : {}),
    }),
    rawToken,
  ).pipe(map(toPage));

/** The orders by which a bot has sold its coins at its end. */
export const queryBotExchangeCloseOrderList = (id: string, type: string, tag = 'close_position') =>
  ask<Data>(botUrl('closed_exchange_orders', type, `${id}/closed_exchange_orders/`), { tag }).pipe(
    map((data) => recordsOf(data.results).map(toClosing)),
  );

const toAlertOrder = (order: Data, quote: string) =>
  convertOrder(
    { ...order, quote, type: ExchangeOrderType.limit },
    {
      price: numberOf(order.alert_price),
      filled_amount: numberOf(order.traded_amount),
      filled_value: numberOf(order.traded_cost),
      avgDealPrice: numberOf(order.average_price),
      feeInQuote: numberOf(order.fee_in_quote),
      triggerSource: textOf(order.trigger_source),
    },
    {
      id: String(order.hm_order_id),
      timestamp: numberOf(order.create_time),
      state: ExchangeOrderStatus.closed,
    },
  );

const toRound = (round: Data) => {
  const [base, quote] = [String(round.base), String(round.quote)];
  return {
    exchangeOrders: recordsOf(round.alert_orders).map((order) => toAlertOrder(order, quote)),
    round: round.round,
    base,
    quote,
    baseDisplay: SymbolDataProvider.getCoinDisplay(base),
    startTime: round.start_time,
    finishTime: round.finish_time,
    status: round.status,
    profit: round.profit,
    nominalLeverage: round.nominal_leverage,
  };
};

/** From each signal that a smart copy has followed to the end of its position. */
export const querySmartCopyRounds = ({ orderId, pageToken }: { orderId: string; pageToken?: string }) =>
  ask<Data>(
    `${hosts().TRADE_HOST}/orders/${ExchangeOrderType.SC}/${orderId}/rounds/`,
    given({ page_token: pageToken }),
    rawToken,
  ).pipe(
    map((data) => ({
      nextPageToken: textOf(data.next_page_token) ?? null,
      pairedOrderList: recordsOf(data.results).map(toRound),
    })),
  );

/** What a grid has closed, asked for again and again until its page is told to rest. */
export const getQueryGridCloseOrdersObservable = (
  adapter: { stopRefreshGridDetail: boolean; refreshRightNow: Subject<void> },
  id: string,
  type: string,
) =>
  poll(
    5000,
    () => queryBotExchangeCloseOrderList(id, type),
    () => !adapter.stopRefreshGridDetail,
  );
