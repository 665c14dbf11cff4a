import { forkJoin, map, type Observable } from 'rxjs';
import { findSent, type Sent } from '@/component/change/findSent';
import { AuthType } from '@/network/request/AuthType';
import { isRecord } from '@/network/values';
import { type Data, numberOf, recordsOf } from '@/trade_api/orders/fields';
import { createdAs, type Fields, given, hosts, question, sendChange } from '@/trade_api/requests';

const url = (path: string) => `${hosts().tradingBotApiHost}/spot_lite/${path}`;
const token = { authType: AuthType.AccessAndSpot };
const signed = { ...token, signature: true };

export interface SpotSlippage {
  buy_slippage: string;
  sell_slippage: string;
}

/** One-click spot orders, which the server carries out within a slippage. */
export const SpotLiteApi = {
  createBot: (data: Fields, once?: string): Observable<{ hm_order_id: string }> =>
    sendChange(url(''), data, { ...signed, once }).pipe(map(createdAs('hm_order_id'))),
  getRecommendSlippage: (query: { base: string; quote: string; side: string }) =>
    question<SpotSlippage>(url('recommend_slippage'), query),
  /** "0" turns it off. */
  editSlippage: (data: { hm_order_id: string; slippage: string }, once?: string): Observable<Data> =>
    sendChange(url('edit_slippage'), data, { ...token, once }),
  getOrders: (query: Fields = {}) => question<Data>(url('orders/all_running'), given(query), signed),
  getHistoryOrders: (query: Fields = {}) => question<Data>(url('orders/history'), given(query), signed),
  /** The order that a request has placed: for when its answer was lost. */
  findOrder: (
    sent: Sent,
    { base, quote, side, amount, spending }: Fields,
  ): Observable<{ hm_order_id: string } | undefined> =>
    forkJoin([SpotLiteApi.getOrders(), SpotLiteApi.getHistoryOrders()]).pipe(
      map((replies) =>
        findSent(
          replies
            .flatMap(({ results }) => recordsOf(results))
            .map((order): Data => ({ ...(isRecord(order.hm_order_data) && order.hm_order_data), ...order })),
          sent,
          { id: 'hm_order_id', ownId: 'client_order_id', time: 'create_time' },
          { base, quote, side, amount, spending },
        ),
      ),
      map((order) => order && { hm_order_id: String(order.hm_order_id) }),
    ),
  /** How much an order that is over has traded. */
  filledIn: (id: string, pair: { base: string; quote: string }): Observable<number | undefined> =>
    SpotLiteApi.getHistoryOrders(pair).pipe(
      map(({ results }) => recordsOf(results).find(({ hm_order_id }) => String(hm_order_id) === id)),
      map((order) => (isRecord(order?.hm_order_data) ? numberOf(order.hm_order_data.filled) : undefined)),
    ),
  /** What has not been traded yet comes back to the balance. */
  cancel: (id: string, once?: string): Observable<Data> =>
    sendChange(url(`${id}/cancel/`), {}, { ...token, once }),
};
