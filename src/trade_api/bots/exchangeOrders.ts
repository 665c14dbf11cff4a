import { endWith, map, type Observable, startWith, switchMap, takeWhile } from 'rxjs';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { ExchangeOrderStatus, ExchangeOrderType } from '@/base/trade/orderTypes';
import { displayOf } from '../orders/displayOf';
import type { ExchangeOrder } from '../orders/ExchangeOrder';
import { type Data, numberOf, recordsOf, textOf } from '../orders/fields';
import { convertState, isRunningState } from '../orders/orderState';
import type { CustomOrder } from '../orders/CustomOrder';
import { question, askForClassicBots, given, hosts, poll, rawToken } from '../requests';
import { type OrderPage, toPage } from './botLists';
import { botUrl, isNewer } from './botPaths';
import { type OfBot, publicRecords } from './publicRecords';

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
    {
      exchange: textOf(order.exchange),
      ...(order.status === ExchangeOrderStatus.closed && { state: ExchangeOrderStatus.closed }),
    },
  );

/** The orders of a bot that wait at the market. */
export const _queryGridOrderOpenOrdersWithRestApi = (
  id: string,
  type: string,
  trend?: string,
): Observable<ExchangeOrder[]> =>
  question(
    botUrl('openOrders', type, `${id}/open_exchange_orders/`),
    isNewer('openOrders', type) ? given({ trend }) : {},
  ).pipe(map((orders) => recordsOf(orders).map(toWaiting)));

/** The orders of a bot at the market, asked for again and again. */
export const getQueryGridOpenOrdersObservable = (id: string, type: string) =>
  poll(5000, () => _queryGridOrderOpenOrdersWithRestApi(id, type));

export interface PairedOrder {
  buyOrder?: ExchangeOrder;
  sellOrder?: ExchangeOrder;
  /** Of both together, after fees. */
  profit: number;
  tag?: string;
  origin: Data;
}

const toPaired = (pair: Data): PairedOrder => {
  const [buyOrder, sellOrder] = [pair.buy_order, pair.sell_order].map((order) => {
    const [record] = recordsOf([order]);
    return record && { ...toScheduled(record), tag: textOf(record.tag) };
  });
  return { buyOrder, sellOrder, profit: numberOf(pair.profit), tag: textOf(pair.tag), origin: pair };
};

/** A page of what a grid has bought and sold, from the reply of whichever service tells it. */
export const queryGridPairedCloseOrderListV2Handle = (data: Data) => ({
  pairedOrderList: recordsOf(data.results).map(toPaired),
  nextPageToken: textOf(data.next_page_token) ?? null,
});

/** What a grid has bought and sold, each sale with its purchase. */
export const queryGridPairedCloseOrderListV2 = ({
  orderType,
  orderId,
  isPublished,
  pageToken,
  limit,
  only_paired,
  trend,
}: OfBot & {
  pageToken?: string;
  limit?: number;
  only_paired?: boolean;
  trend?: string;
}): Observable<{ pairedOrderList: PairedOrder[]; nextPageToken: string | null }> => {
  const list = 'paired_exchange_orders';
  const query = given({
    page_token: pageToken,
    limit,
    only_paired,
    trend: isPublished || isNewer('openOrders', orderType) ? trend : undefined,
  });
  return (
    isPublished
      ? publicRecords<Data>(list, { orderId, orderType }, query)
      : question<Data>(botUrl('openOrders', orderType, `${orderId}/${list}/`), query)
  ).pipe(map(queryGridPairedCloseOrderListV2Handle));
};

export const queryAIPOrTWAPCustomOrdersOnce = (
  id: string,
  pgno = 0,
  pgnm = 10,
): Observable<ExchangeOrder[]> =>
  askForClassicBots(
    () =>
      question(`${hosts().TRADE_HOST}/order/${id}/exchange_orders`, { pgno, pgnm }, rawToken).pipe(
        map((orders) => recordsOf(orders).map(toScheduled)),
      ),
    [],
  );

export const queryDCACustomOrders = (id: string, pageToken?: string) =>
  question<Data>(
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
  question<Data>(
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

/** The orders of a bot that are done; all of them, or those of one tag. */
const _queryGridOrderClosedOrdersWithRestApi = (id: string, type: string, tag?: string) =>
  question<Data>(
    botUrl('closed_exchange_orders', type, `${id}/closed_exchange_orders/`),
    given({ tag }),
  ).pipe(map((data) => recordsOf(data.results).map(toClosing)));

/** The orders by which a bot has sold its coins at its end. */
export const queryBotExchangeCloseOrderList = (id: string, type: string, tag = 'close_position') =>
  _queryGridOrderClosedOrdersWithRestApi(id, type, tag);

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

/** From the opening of a position to its end. */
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
  exchangeOrders: recordsOf(round.alert_orders).map((order) => toAlertOrder(order, String(round.quote))),
  profit: round.profit,
  nominalLeverage: round.nominal_leverage,
});
const toMartingaleRound = (round: Data) => ({
  ...toRound(round),
  exchangeOrders: recordsOf(round.exchange_orders).map(toClosing),
  adjustInvestment: round.adjust_investment,
  adjustInvestmentAmount: round.adjust_investment_amount,
  adjustInvestmentNominalAmount: round.adjust_investment_nominal_amount,
});

/** The rounds of a bot that trades in such, the latest first. */
export const roundsOf = <Round>(
  type: string,
  query: { orderId: string; pageToken?: string; base?: string },
  convert: (round: Data) => Round,
) =>
  question<Data>(
    botUrl('detail', type, `${query.orderId}/rounds/`),
    given({ page_token: query.pageToken, base: query.base }),
    isNewer('detail', type) ? {} : rawToken,
  ).pipe(
    map((data) => ({
      nextPageToken: textOf(data.next_page_token) ?? null,
      pairedOrderList: recordsOf(data.results).map(convert),
    })),
  );

/** From each signal that a smart copy has followed to the end of its position. */
export const querySmartCopyRounds = (query: { orderId: string; pageToken?: string }) =>
  roundsOf(ExchangeOrderType.SC, query, toSmartCopyRound);

/** From the first purchase of a martingale to its sale; `base` picks one of its coins. */
export const queryMTGRoundList = (query: { orderId: string; pageToken?: string; base?: string }) =>
  roundsOf(ExchangeOrderType.martingale, query, toMartingaleRound);

const over = Symbol('over');

/** What a grid has bought and sold, asked for again and again until its page is told to rest, and at once after a change. */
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
    switchMap(() => polling.pipe(endWith(over))),
    takeWhile((orders) => orders !== over),
  );
};
