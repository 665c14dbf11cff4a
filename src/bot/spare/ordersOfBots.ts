// Spare: part of this area's interface, but no page uses it at present. The server supports these requests.
//
// They load the orders that a bot has placed: as a list for grids and recurring plans, and by round for copied signals and
// martingales.

import { endWith, map, type Observable, startWith, switchMap, takeWhile } from 'rxjs';
import { ExchangeOrderStatus, ExchangeOrderType } from '@/base/trade/orderTypes';
import {
  _queryGridOrderClosedOrdersWithRestApi,
  _queryGridOrderOpenOrdersWithRestApi,
  convertOrder,
  roundsOf,
  toBotOrder,
  toCompletedOrder,
} from '@/bot/detail/records/exchangeOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { type Data, toNumberOrNaN, toOptionalText, toRecordList, toTimestamp } from '@/network/answer/fields';
import { hosts, poll, rawToken, sendQuery } from '@/network/request/requests';
import { queryBotsOrFallback } from './queryBotsOrFallback';

/** Polls the open orders of a grid. */
export const getQueryGridOpenOrdersObservable = (id: string, type: string) =>
  poll(5000, () => _queryGridOrderOpenOrdersWithRestApi(id, type));

/** Marks the end of the polling. Without it, the observable would go on waiting for `refreshRightNow`. */
const stopped = Symbol('over');

/** Polls the completed orders of a grid. */
export const getQueryGridCloseOrdersObservable = (
  adapter: {
    /** Ends the polling when the next request would be due. */
    stopRefreshGridDetail: boolean;
    /** Emits after a change of the grid, to request the orders immediately. */
    refreshRightNow: Observable<void>;
  },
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

/**
 * One page of the orders of a recurring plan. `pgno` starts with 0, and `pgnm` is the number of rows. For guests, emits an empty
 * list without a request.
 */
export const queryAIPOrTWAPCustomOrdersOnce = (
  id: string,
  pgno = 0,
  pgnm = 10,
): Observable<ExchangeOrder[]> =>
  queryBotsOrFallback(
    () =>
      // `rawToken`: this older service expects the access token without "Bearer ".
      sendQuery(`${hosts().TRADE_HOST}/order/${id}/exchange_orders`, { pgno, pgnm }, rawToken).pipe(
        map((orders) => toRecordList(orders).map(toBotOrder)),
      ),
    [],
  );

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
