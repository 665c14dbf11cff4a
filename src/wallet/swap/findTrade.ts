import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { CancelledSince, type Found } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Fields } from '@/network/request/ask';
import { findOrderByRequest, isUntraded } from '@/spot/orders/orderRequests';

/** An order at the market that found nobody to trade with: all is as it was before. */
export class Untraded extends Error {
  constructor() {
    super($st('swap_not_filled'));
  }
}

export interface Trade {
  orderId: string;
  isUntraded?: boolean;
}

/** The order at the market that a request has placed, for when its answer was lost. */
export const findTrade = (sent: SentRequest, request: Fields): Observable<Found<Trade>> =>
  findOrderByRequest(sent, request).pipe(
    map((order) => {
      if (!order) return undefined;
      return isUntraded(order)
        ? new CancelledSince({ orderId: order.id, isUntraded: true })
        : { orderId: order.id };
    }),
  );
