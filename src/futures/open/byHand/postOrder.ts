import { type Observable, tap } from 'rxjs';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { refreshCustomOrders } from '@/futures/orders/customOrders';
import { type CreatedOrder, type CustomOrderRequest, postOrder } from '@/order/submit/postOrder';

/** After an order: what it has opened can be closed and guarded, and what waits taken back, as soon as it is known. */
export const refreshAfterOrder = () => {
  refreshAccountDetail();
  refreshCustomOrders();
};

/** After an order of which nobody knows how it has ended. */
export const readOrdersAnew = () => {
  refreshCustomOrders();
  return refetchAccount();
};

const post = (...order: Parameters<typeof postOrder>): Observable<CreatedOrder> =>
  postOrder(...order).pipe(tap(refreshAfterOrder));

/** Places an order of futures by hand. `txnID` proves that the user has confirmed a large one. */
export const postCustomOrder = (request: CustomOrderRequest, once?: string, txnID?: unknown) =>
  post(request, once, txnID);

/** For orders that are too large to reach the market at once. */
export const postTwapOrderApi = (request: CustomOrderRequest, once?: string, txnID?: unknown) =>
  post(request, once, txnID, '/order/twap');
