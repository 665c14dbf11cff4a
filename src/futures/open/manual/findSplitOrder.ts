import { map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Data } from '@/network/answer/fields';
import { findPlacedOrder, isUntradedOrder, latestOrders } from './findFuturesOrder';
import type { FutureUIOrderParams } from './futuresOrder';
import { type FutureOrderRequest, sentRequestOf } from './verifyFuturesOrder';

export interface CreatedSplitOrder {
  orders: Data[];
}

/** Client id of a single order, to find it after a lost response. */
export const clientIdOf = (requestId: string, index: number) => `${requestId}-${index}`;

/** Finds the orders of a split order if the response was lost. Emits undefined if the request has not arrived. */
export const findSplitOrder = (
  { id, since }: SentRequest,
  requests: readonly FutureOrderRequest[],
): Observable<SearchResult<CreatedSplitOrder>> =>
  latestOrders(requests[0]?.symbol ?? '', since).pipe(
    map((latest) => {
      const orders = requests
        .map((request, index) => findPlacedOrder(latest, { id: clientIdOf(id, index), since }, request))
        .filter((order) => order !== undefined);
      if (!orders.length) return undefined;
      // The exchange accepts all orders of a request or none. So it has accepted this one, and the list isn't up to date. The error
      // makes the result unknown, while `undefined` would allow to send the orders again.
      if (orders.length < requests.length) throw new Error('The list does not contain all orders yet');
      // The request only counts as cancelled if all orders ended without a fill.
      const remaining = orders.filter((order) => !isUntradedOrder(order));
      return remaining.length ? { orders: remaining } : new CancelledSince({ orders });
    }),
  );

/** Like `findSplitOrder`, for the forms from which the requests were created. */
export const findSplitOrderOfForms = (orders: readonly FutureUIOrderParams[], sent: SentRequest) =>
  findSplitOrder(sent, orders.map(sentRequestOf));
