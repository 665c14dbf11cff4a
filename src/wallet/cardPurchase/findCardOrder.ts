import { map, type Observable } from 'rxjs';
import { PossibleResult } from '@/change/change';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { rowsSince } from '@/network/query/pagesUntil';
import { type CardOrder, cardOrderPage, type CardPurchase, hasPaymentFailed } from './cardService';

/**
 * Finds the order of a payment after a lost response, so that the card isn't charged twice. `amounts`: payments of all attempts,
 * which can differ as prices change.
 */
export const findCardOrder = (
  { amount: latestAmount, fiat, coin }: CardPurchase,
  sentRequest: SentRequest,
  amounts: readonly string[] = [latestAmount],
): Observable<CardOrder | PossibleResult<CardOrder> | undefined> =>
  rowsSince(cardOrderPage, 'time', sentRequest.since).pipe(
    map((orders) => {
      const fieldNames = { id: 'id', requestId: 'clientOrderId', time: 'time' } as const;
      const createdOrder = amounts
        .map((amount) => findCreatedRecord(orders, sentRequest, fieldNames, { amount, fiat, coin }))
        .find((order) => order !== undefined);
      // A failed payment can have charged the card. With a `PossibleResult`, the app asks the user before it sends another one.
      return createdOrder && hasPaymentFailed(createdOrder) ? new PossibleResult(createdOrder) : createdOrder;
    }),
  );
