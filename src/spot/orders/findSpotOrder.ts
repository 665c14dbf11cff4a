import { map, type Observable } from 'rxjs';
import { CancelledSince, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { CreatedOrder } from '@/futures/orders/manualOrder';
import type { Fields } from '@/network/request/requests';
import { botRequestOf } from './botRequestOf';
import { findOrderByRequest, hasEndedUnfilled } from './orderRequests';
import type { SpotUIOrder } from './spotOrderSize';

// If the response to a new order is lost, the app can't tell whether the exchange has received it. Before the order is sent again,
// `findSpotOrder` looks for it among the user's orders.

interface SentOrder extends SpotUIOrder {
  /** The price was a suggestion that follows the market. */
  isPriceSuggested?: boolean;
}

/** The fields by which an order is found. */
const comparedFieldsOf = (order: SentOrder): Fields => {
  const request = botRequestOf(order);
  if (!order.isPriceSuggested) return request;
  // A suggested price may have changed since the order was sent.
  const withoutPrice = { ...request, price: undefined };
  // The server can record post-only orders as "post", while `request` contains "limit".
  return order.isPostOnly ? { ...withoutPrice, type: undefined } : withoutPrice;
};

/**
 * Finds the order of a form after a lost response. If it was cancelled without any fill, returns it as `CancelledSince`: sending
 * the same form again is then a new order, not a retry.
 */
export const findSpotOrder = (order: SentOrder, sent: SentRequest): Observable<SearchResult<CreatedOrder>> =>
  findOrderByRequest(sent, comparedFieldsOf(order)).pipe(
    map((found) => {
      if (!found) return undefined;
      const created = { id: found.id };
      return hasEndedUnfilled(found) ? new CancelledSince(created) : created;
    }),
  );
