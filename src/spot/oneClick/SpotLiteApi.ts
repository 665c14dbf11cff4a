import { forkJoin, map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import {
  type Data,
  defineRecord,
  requireList,
  text,
  toEnumValue,
  toNumberOrNaN,
  toOptionalId,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { rowsSince } from '@/network/query/pagesUntil';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  readCreatedId,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import type { Filled } from '@/order/submit/reportFillOutcome';
import { CustomOrderSide } from '@/order/terms';

const url = (path: string) => `${hosts().tradingBotApiHost}/spot_lite/${path}`;
// The server requires a signature for placing and listing orders, but not for changing one.
const token = { authType: AuthType.AccessAndSpot };
const signedRequest = { ...token, signature: true };

const readSlippage = defineRecord({ buy_slippage: text(), sell_slippage: text() });

const readPage = (response: unknown) => ({
  rows: requireList(response, 'results'),
  next: toPageCursor(toRecordOrEmpty(response).next_page_token),
});

/** One-click spot orders, which the server fills within a slippage limit. `requestId`: idempotency key of a change. */
export const SpotLiteApi = {
  /** Places an order. */
  createBot: (data: Fields, requestId?: string): Observable<{ hm_order_id: string }> =>
    sendChange(url(''), data, { ...signedRequest, once: requestId }).pipe(map(readCreatedId('hm_order_id'))),
  /** Recommended slippage limits for both sides, whichever `side` is sent. They are fractions: "0.01" is 1%. */
  getRecommendSlippage: (query: { base: string; quote: string; side: string }) =>
    sendQuery(url('recommend_slippage'), query).pipe(map(readSlippage)),
  /** "0" removes the limit. */
  editSlippage: (data: { hm_order_id: string; slippage: string }, requestId?: string): Observable<unknown> =>
    sendChange(url('edit_slippage'), data, { ...token, once: requestId }),
  getOrders: (query: Fields = {}) =>
    sendQuery(url('orders/all_running'), omitEmptyFields(query), signedRequest).pipe(map(readPage)),
  getHistoryOrders: (query: Fields = {}) =>
    sendQuery(url('orders/history'), omitEmptyFields(query), signedRequest).pipe(map(readPage)),
  /**
   * Finds the order of a request after a lost response. Purchases have a `spending` in the quote coin, sales an `amount` in the
   * base coin.
   */
  findOrder: (
    sent: SentRequest,
    { base, quote, side, amount, spending }: Fields,
  ): Observable<SearchResult<{ hm_order_id: string }>> =>
    forkJoin(
      [SpotLiteApi.getOrders, SpotLiteApi.getHistoryOrders].map((query) =>
        rowsSince((page_token) => query({ page_token }), 'create_time', sent.since),
      ),
    ).pipe(
      map((lists) =>
        findCreatedRecord(
          lists.flat().map((order): Data => {
            const data: Data = { ...toRecordOrEmpty(order.hm_order_data), ...order };
            return { ...data, side: toEnumValue(CustomOrderSide, data.side) };
          }),
          sent,
          { id: 'hm_order_id', requestId: 'client_order_id', time: 'create_time' },
          { base, quote, side, amount, spending },
        ),
      ),
      map((order) => {
        if (!order) return undefined;
        const created = { hm_order_id: String(order.hm_order_id) };
        const isCancelled = /^cancell?ed$/i.test(String(order.status));
        const isUnfilled = toNumberOrNaN(order.filled) === 0;
        // With `CancelledSince`, the app places a new order if the user repeats the request. Otherwise it returns the found one.
        return isCancelled && isUnfilled ? new CancelledSince(created) : created;
      }),
    ),
  /** Returns the fill of an ended order. Undefined if it isn't among the latest ones of its pair. */
  loadFill: (id: string, pair: { base: string; quote: string }): Observable<Filled | undefined> =>
    SpotLiteApi.getHistoryOrders(pair).pipe(
      map(({ rows }) => rows.find(({ hm_order_id }) => toOptionalId(hm_order_id) === id)),
      map((order) => {
        if (!order) return undefined;
        const { filled, average, fee } = toRecordOrEmpty(order.hm_order_data);
        return { amount: toNumberOrNaN(filled), price: toNumberOrNaN(average), fee: toNumberOrNaN(fee) };
      }),
    ),
  /** Cancels an order. What it hasn't spent goes back to the balance. */
  cancel: (id: string, requestId?: string): Observable<unknown> =>
    sendChange(url(`${id}/cancel/`), {}, { ...token, once: requestId }),
};
