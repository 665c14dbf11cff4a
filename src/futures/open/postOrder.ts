import { type Observable, tap } from 'rxjs';
import { type CreatedOrder, type CustomOrderRequest, postOrder } from '@/trade_api/submit/postOrder';
import { refreshAccountDetail } from '../account/futuresAccount';

const post = (...order: Parameters<typeof postOrder>): Observable<CreatedOrder> =>
  // What it has opened can be closed, and guarded, as soon as the account is known.
  postOrder(...order).pipe(tap(refreshAccountDetail));

/** Places an order of futures by hand. `txnID` proves that the user has confirmed a large one. */
export const postCustomOrder = (request: CustomOrderRequest, once?: string, txnID?: unknown) =>
  post(request, once, txnID);

/** For orders that are too large to reach the market at once. */
export const postTwapOrderApi = (request: CustomOrderRequest, once?: string, txnID?: unknown) =>
  post(request, once, txnID, '/order/twap');
