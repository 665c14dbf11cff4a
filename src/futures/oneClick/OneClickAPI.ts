import { defer, map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Exit } from '@/futures/exits/exit';
import { serializeExits } from '@/futures/exits/serializeExits';
import {
  type Data,
  defineRecord,
  id as idField,
  nested as partField,
  requireList,
  text,
  time,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import type { ListPage } from '@/network/query/ListPage';
import { pagesUntil, rowsSince } from '@/network/query/pagesUntil';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  readCreatedId,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { isHistoryOrder } from './figures';
import { oneClickType, type OneClickOrder, transferOrderAPIToUI } from './OneClickOrder';
import type {
  AddedPosition,
  OneClickRequest,
  PositionLimitQuery,
  SlippageChange,
  TradeQuery,
} from './oneClickRequests';

const url = (path: string) => `${hosts().tradingBotApiHost}/${oneClickType}/${path}`;
const authOptions = { authType: AuthType.AccessAndSpot };

/** Encodes the id, as it can come from a deep link. */
const orderPath = (id: string, subPath = '') => `${encodeURIComponent(id)}/${subPath}`;

const queryOneClick = (path: string, query: Fields = {}) =>
  sendQuery(url(path), omitEmptyFields(query), authOptions);
const changeOrder = (
  id: string,
  action: string,
  body: Fields = {},
  requestId?: string,
): Observable<unknown> =>
  sendChange(url(orderPath(id, `${action}/`)), body, { ...authOptions, once: requestId });

/** Parses a page of the bot services, whose field names differ from those of the futures service. */
export const readPage = (response: unknown): ListPage<Data> => ({
  rows: requireList(response, 'results'),
  next: toPageCursor(toRecordOrEmpty(response).next_page_token),
});

/** One page of orders, latest first: active ones with the status `running`, ended ones with `finished`, all without a status. */
const orderPage = (query: Fields): Observable<ListPage<Data>> =>
  sendQuery(
    `${hosts().tradingBotApiHost}/orders/`,
    omitEmptyFields({ hm_order_types: oneClickType, ...query }),
    authOptions,
  ).pipe(map(readPage));

const toTrade = (trade: Data) => ({ ...trade, ...readTrade(trade) });
const readTrade = defineRecord({ timestamp: time(), side: idField() });
export type UserTrade = ReturnType<typeof readTrade>;

const readSlippage = defineRecord({ long_slippage: text(), short_slippage: text() });

/** Limits of the invested amount. Missing ones are not checked here, but by the exchange. */
const readLimit = defineRecord({ min_invest: text(), max_invest: text() });
export type PositionLimit = ReturnType<typeof readLimit>;

/** Initial funds and total profit of a prop-trading stage, in which the user trades with funds of the exchange. */
const readStage = defineRecord({
  type: text(),
  funds: partField(({ stage_init_funds }) => toOptionalText(stage_init_funds), 'stage'),
  profit: partField(({ total_pnl }) => toOptionalText(total_pnl), 'tracking'),
});

/** Without an id, the path of the request would be a different one. */
const requireId = (name: string, { hm_order_id }: AddedPosition): string => {
  if (!hm_order_id) throw new Error(`${name}: hm_order_id is required`);
  return hm_order_id;
};

/**
 * Requests for one-click positions: futures positions with their own margin. The server manages each as one order, from its opening
 * to its end, so "order" means the position here. `requestId` is the idempotency key of a change. For increases see `addPosition`.
 */
export const OneClickAPI = {
  // Reading positions.

  getOrder: ({ hm_order_id }: { hm_order_id: string }): Observable<OneClickOrder> =>
    queryOneClick(orderPath(hm_order_id)).pipe(
      map((response) => {
        const order = toRecordOrEmpty(response);
        // Without this check, an invalid response would look like an ended order.
        if (!order.hm_order_id) throw malformedReplyError(response);
        return transferOrderAPIToUI(order);
      }),
    ),
  /** All active orders, newest first. */
  getActiveOrders: (): Observable<readonly OneClickOrder[]> =>
    defer(() => pagesUntil((page_token) => orderPage({ status: 'running', page_token }))).pipe(
      map((orders) => orders.map(transferOrderAPIToUI)),
    ),
  /** Ended orders, latest first. */
  getEndedOrders: (page_token?: string) =>
    orderPage({ status: 'finished', page_token }).pipe(
      map(({ rows, next }) => ({
        next,
        // An unknown status is read as "open" if the order has no end time, but all of these have ended.
        orders: rows
          .map(transferOrderAPIToUI)
          .map((order) => ({ ...order, status: order.status === 'open' ? 'closed' : order.status })),
      })),
    ),
  /** Finds the order that a request has created, after a lost response. */
  findOrder: (
    sent: SentRequest,
    { quote, hm_order_data }: OneClickRequest,
  ): Observable<SearchResult<{ hm_order_id: string }>> =>
    rowsSince((page_token) => orderPage({ page_token }), 'create_time', sent.since).pipe(
      map((rows) => {
        const { quote_invest, portfolio } = hm_order_data;
        const [{ base, side }] = portfolio;
        const match = findCreatedRecord(
          rows.map(({ client_order_id, ...order }) => ({
            ...transferOrderAPIToUI(order),
            client_order_id,
          })),
          sent,
          { id: 'hm_order_id', requestId: 'client_order_id', time: 'create_time' },
          { base, quote, side, quote_invest },
        );
        if (!match) return undefined;
        const { hm_order_id, qty_long, qty_short } = match;
        // The order was cancelled before any part of it was filled.
        const isUntraded = isHistoryOrder(match) && Number(qty_long) === 0 && Number(qty_short) === 0;
        return isUntraded ? new CancelledSince({ hm_order_id }) : { hm_order_id };
      }),
    ),

  // Records of positions, for display.

  /** The user's trades in a pair, oldest first. */
  getHistories: (query: TradeQuery): Observable<UserTrade[]> =>
    queryOneClick('trade_history', query).pipe(
      map((response) =>
        toRecordList(toRecordOrEmpty(response).results)
          .map(toTrade)
          .toSorted((a, b) => a.timestamp - b.timestamp),
      ),
    ),
  /** Changes of the position's size. */
  positionRecords: (orderId: string, page_token?: string) =>
    queryOneClick(orderPath(orderId, 'position_records/'), { page_token }).pipe(map(readPage)),
  /** History of the take-profits and stop-losses. */
  tpslRecords: (orderId: string, page_token?: string) =>
    queryOneClick(orderPath(orderId, 'tpsl_records/'), { page_token }).pipe(map(readPage)),
  /** Sums over the user's positions, one row per pair. */
  getStats: () => queryOneClick('stats').pipe(map((response) => requireList(response, 'results'))),

  // For the form that opens a position.

  getPositionLimit: ({ base, quote, leverage, exchange }: PositionLimitQuery) =>
    queryOneClick('position_limit', { base, quote, leverage, exchange }).pipe(map(readLimit)),
  getRecommendSlippage: (query: { base: string; quote: string; trend: 'long' | 'short' }) =>
    queryOneClick('recommend_slippage', query).pipe(map(readSlippage)),
  /** The user's prop-trading stage. All its fields are undefined if there is none. */
  getStage: () => queryOneClick('prop_trading').pipe(map(readStage)),

  // Opening and closing.

  createOrder: (body: OneClickRequest, requestId?: string) =>
    sendChange(url(''), { ...body }, { ...authOptions, signature: true, once: requestId }).pipe(
      map(readCreatedId('hm_order_id')),
    ),
  /** Closes a part of the position. */
  reduce: (id: string, part: { quantity: string; slippage?: string }, requestId?: string) =>
    changeOrder(id, 'liquidate', omitEmptyFields(part), requestId),
  /** Closes the whole position. With `close_position: false`, only cancels the part of the order that is not filled yet. */
  close: (id: string, options: Fields = {}, requestId?: string) =>
    changeOrder(id, 'cancel', options, requestId),

  // Take-profits and stop-losses.

  /** Replaces the take-profit and stop-loss of the whole position. Those of its parts have their own requests below. */
  editTPSL: ({ orderId, tpsl }: { orderId: string; tpsl: readonly Exit[] }, requestId?: string) =>
    changeOrder(orderId, 'tpsl', { tp_sl_params: serializeExits(tpsl) }, requestId),
  /** Adds a take-profit or stop-loss for a part of the position. */
  addPartExit: (id: string, exit: Fields, requestId?: string) => changeOrder(id, 'add_tpsl', exit, requestId),
  editPartExit: (id: string, exit: Fields & { id: string }, requestId?: string) =>
    changeOrder(id, 'edit_tpsl', exit, requestId),
  cancelPartExit: (id: string, exitId: string, requestId?: string) =>
    changeOrder(id, 'cancel_tpsl', { id: exitId }, requestId),

  // Other changes of a position.

  /** Margin that can be withdrawn from a position. Returns the unparsed response: `{ idle_funds: [{ coin, transferable }] }`. */
  getIdleFunds: (id: string) => queryOneClick(orderPath(id, 'idle_funds/')),
  /** Adds margin to a position, or withdraws it. */
  moveMargin: (
    id: string,
    transfer: { direction: 'in' | 'out'; amount: string; coin: string },
    requestId?: string,
  ) => changeOrder(id, 'transfer', { type: 'margin', ...transfer }, requestId),
  updateSlippage: (change: SlippageChange, requestId?: string) =>
    changeOrder(change.hm_order_id, 'slippage', { ...change }, requestId),
  editOrderNote: ({ orderId, note }: { orderId: string; note: string }, requestId?: string) =>
    changeOrder(orderId, 'note', { note }, requestId),
};

/**
 * Returns the liquidation price that the position would have after the increase. 0 or below if it can't be liquidated. Changes
 * nothing, although the request is sent like a change.
 */
export const precheckAddPosition = (data: AddedPosition): Observable<{ liquidate_price?: string }> =>
  changeOrder(requireId('precheckAddPosition', data), 'add_position_check', data).pipe(
    map((response) => ({ liquidate_price: toOptionalText(toRecordOrEmpty(response).liquidate_price) })),
  );
export const addPosition = (data: AddedPosition, requestId?: string) =>
  changeOrder(requireId('addPosition', data), 'add_position', data, requestId);
