import { type Observable, tap } from 'rxjs';
import { refreshAccountDetail } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { refreshCustomOrders } from '@/futures/orders/customOrders';
import { type CreatedOrder, type CustomOrderRequest, postOrder } from '@/futures/orders/manualOrder';

/** Fetches positions and orders, so that the user can manage the new order immediately. */
export const refreshAfterOrder = () => {
  refreshAccountDetail();
  refreshCustomOrders();
};

/** After an order with an unknown outcome: fetches orders and account, and waits for the account. */
export const refetchOrders = () => {
  refreshCustomOrders();
  return refetchAccount();
};

const post = (...order: Parameters<typeof postOrder>): Observable<CreatedOrder> =>
  postOrder(...order).pipe(tap(refreshAfterOrder));

/** Places a manual futures order. `requestId`: idempotency key. `txnID` proves that the user has confirmed a large one. */
export const postCustomOrder = (request: CustomOrderRequest, requestId?: string, txnID?: unknown) =>
  post(request, requestId, txnID);

/** Places an order that the exchange fills in slices (TWAP). Closing orders use it, as they may exceed the maximum order size. */
export const postTwapOrderApi = (request: CustomOrderRequest, requestId?: string, txnID?: unknown) =>
  post(request, requestId, txnID, '/order/twap');
