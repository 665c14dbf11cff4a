import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Fields } from '@/network/request/requests';
import { findOrderByRequest, hasEndedUnfilled } from '@/spot/orders/orderRequests';

/** A market order that was not filled, so that nothing has changed. */
export class OrderNotFilledError extends Error {
  constructor() {
    super($st('swap_not_filled'));
  }
}

export interface Trade {
  orderId: string;
  /** The order has ended without being filled. */
  isUntraded?: boolean;
}

/** Finds the market order of a request after a lost response. */
export const findTrade = (sentRequest: SentRequest, request: Fields): Observable<SearchResult<Trade>> =>
  findOrderByRequest(sentRequest, request).pipe(
    map((order) => {
      if (!order) return undefined;
      // Counts as cancelled, so that repeating the conversion places a new order.
      return hasEndedUnfilled(order)
        ? new CancelledSince({ orderId: order.id, isUntraded: true })
        : { orderId: order.id };
    }),
  );
