import { defer, EMPTY, expand, map, type Observable, reduce, tap } from 'rxjs';
import { findSent, type Sent } from '@/component/change/findSent';
import { AuthType } from '@/network/request/AuthType';
import { unreadableReply } from '@/network/request/reply';
import { type Data, recordsOf, textOf } from '@/trade_api/orders/fields';
import { createdAs, type Fields, given, hosts, question, sendChange } from '@/trade_api/requests';
import type { Exit } from '../exits/exit';
import { keptExits } from '../exits/keptExits';
import type { BookOrder } from '../terms/bookLevel';
import { oneClickType, type OneClickPosition, transferOrderAPIToUI } from './OneClickPosition';

const url = (path: string) => `${hosts().tradingBotApiHost}/${oneClickType}/${path}`;
const token = { authType: AuthType.AccessAndSpot };

/** An id can come from a link: it must not lead to another path. */
const ofOrder = (id: string, rest = '') => `${encodeURIComponent(id)}/${rest}`;

const ask = <Reply>(path: string, query: Fields = {}): Observable<Reply> =>
  question<Reply>(url(path), given(query), token);
const act = (id: string, action: string, body: Fields = {}, once?: string): Observable<Data> =>
  sendChange<Data>(url(ofOrder(id, `${action}/`)), body, { ...token, once });

/** A running order, for `finished` an ended one, page by page. */
const orderPage = (query: Fields): Observable<{ orders: Data[]; next?: string }> =>
  question<Data>(
    `${hosts().tradingBotApiHost}/orders/`,
    given({ hm_order_types: oneClickType, ...query }),
    token,
  ).pipe(map((reply) => ({ orders: recordsOf(reply.results), next: textOf(reply.next_page_token) })));

export interface OneClickRequest {
  key_id?: string;
  copy_from?: string;
  copy_type?: 'copy_trade';
  quote: string;
  hm_order_data: {
    quote_invest: string;
    reverse_margin?: string;
    investment_from?: string;
    bonus_id?: string;
    ui_extra_data?: unknown;
    tp_sl_params?: string;
    slippage?: string;
    portfolio: [
      { base: string; leverage: string; side: string; mode: string; price?: string } & Partial<BookOrder>,
    ];
  };
}

export interface UserTrade {
  timestamp: number;
  side: string;
}
export type TradeQuery = Fields & { base: string; quote: string; end_time?: number };

export interface PositionLimitQuery {
  base: string;
  quote: string;
  leverage: number | string;
  exchange?: string;
}

export interface Slippage {
  long_slippage: string;
  short_slippage: string;
}

const requireId = (name: string, { hm_order_id }: AddedPosition): string => {
  if (!hm_order_id) throw new Error(`${name}: hm_order_id is required`);
  return hm_order_id;
};
export interface AddedPosition extends Fields {
  hm_order_id: string;
  quote_invest: string;
  slippage?: string;
}

/** One-click positions on the server. Everything that acts takes an id under which the server knows it again. */
export const OneClickAPI = {
  createOrder: (body: OneClickRequest, once?: string) =>
    sendChange(url(''), { ...body }, { ...token, signature: true, once }).pipe(map(createdAs('hm_order_id'))),
  getOrder: ({ hm_order_id }: { hm_order_id: string }) =>
    ask<Data>(ofOrder(hm_order_id)).pipe(
      tap((reply) => {
        // What is no order must not look like one that has ended.
        if (!reply.hm_order_id) throw unreadableReply(reply);
      }),
    ),
  /** All that run, the newest first. */
  getActiveOrders: (): Observable<readonly OneClickPosition[]> =>
    defer(() => orderPage({ status: 'running' })).pipe(
      expand(({ next }) => (next ? orderPage({ status: 'running', page_token: next }) : EMPTY)),
      reduce((all: readonly Data[], { orders }) => [...all, ...orders], []),
      map((orders) => orders.map(transferOrderAPIToUI)),
    ),
  /** What has ended, the latest first. */
  getEndedOrders: (page_token?: string) =>
    orderPage({ status: 'finished', page_token }).pipe(
      map(({ orders, next }) => ({ orders: orders.map(transferOrderAPIToUI), next })),
    ),
  /** The order that a request has made: for when its answer was lost. */
  findOrder: (sent: Sent, { quote, hm_order_data }: OneClickRequest) =>
    orderPage({}).pipe(
      map(({ orders }) => {
        const { quote_invest, portfolio } = hm_order_data;
        const [{ base, side }] = portfolio;
        const found = findSent(
          orders.map(({ client_order_id, ...order }) => ({
            ...transferOrderAPIToUI(order),
            client_order_id,
          })),
          sent,
          { id: 'hm_order_id', ownId: 'client_order_id', time: 'create_time' },
          { base, quote, side, quote_invest },
        );
        return found && { hm_order_id: found.hm_order_id };
      }),
    ),
  getHistories: (query: TradeQuery): Observable<UserTrade[]> =>
    ask<Data>('trade_history', query).pipe(
      map(({ results }) =>
        recordsOf(results)
          .map((trade) => ({ ...trade, timestamp: Number(trade.timestamp), side: String(trade.side) }))
          .toSorted((a, b) => a.timestamp - b.timestamp),
      ),
    ),
  editTPSL: ({ orderId, tpsl }: { orderId: string; tpsl: readonly Exit[] }, once?: string) =>
    act(orderId, 'tpsl', { tp_sl_params: keptExits(tpsl) }, once),
  editOrderNote: ({ orderId, note }: { orderId: string; note: string }, once?: string) =>
    act(orderId, 'note', { note }, once),
  getPositionLimit: ({ base, quote, leverage, exchange }: PositionLimitQuery) =>
    ask<Data>('position_limit', { base, quote, leverage, exchange }),
  positionRecords: (orderId: string, page_token?: string) =>
    ask<Data>(ofOrder(orderId, 'position_records/'), { page_token }),
  tpslRecords: (orderId: string, page_token: string) =>
    ask<Data>(ofOrder(orderId, 'tpsl_records/'), { page_token }),
  getStats: () => ask<Data>('stats'),
  /** The user's prop-trading stage; empty for who has none. */
  getStage: () => ask<Data>('prop_trading'),
  getRecommendSlippage: (query: { base: string; quote: string; trend: 'long' | 'short' }) =>
    ask<Slippage>('recommend_slippage', query),
  updateSlippage: ({ hm_order_id, ...change }: SlippageChange, once?: string) =>
    act(hm_order_id, 'slippage', { ...change }, once),
  /** Moves margin under a position, or back out from there. */
  moveMargin: (id: string, moved: { direction: 'in' | 'out'; amount: string; coin: string }, once?: string) =>
    act(id, 'transfer', { type: 'margin', ...moved }, once),
  /** What a position can give back. */
  getIdleFunds: (id: string) => ask<Data>(ofOrder(id, 'idle_funds/')),
  /** Parts of a position have take-profits and stop-losses of their own. */
  addPartExit: (id: string, exit: Fields, once?: string) => act(id, 'add_tpsl', exit, once),
  editPartExit: (id: string, exit: Fields & { id: string }, once?: string) =>
    act(id, 'edit_tpsl', exit, once),
  cancelPartExit: (id: string, exitId: string, once?: string) => act(id, 'cancel_tpsl', { id: exitId }, once),
  /** Ends the whole order: a position is closed, an opening that waits is called off. */
  close: (id: string, options: Fields = {}, once?: string) => act(id, 'cancel', options, once),
  /** Closes a part. */
  reduce: (id: string, part: { quantity: string; slippage?: string }, once?: string) =>
    act(id, 'liquidate', given(part), once),
};

export interface SlippageChange {
  hm_order_id: string;
  /** A part of the price; "0" turns it off. */
  slippage: string;
  /** The step that may go further. */
  status: 'open' | 'add_position' | 'reduce_position' | 'close';
}

export const precheckAddPosition = (data: AddedPosition) =>
  act(requireId('precheckAddPosition', data), 'add_position_check', data);
export const addPosition = (data: AddedPosition, once?: string) =>
  act(requireId('addPosition', data), 'add_position', data, once);
