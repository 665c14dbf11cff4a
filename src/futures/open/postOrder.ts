import { map, type Observable, tap } from 'rxjs';
import { createdAs, type Fields, hosts } from '@/network/request/ask';
import type { AccountTradeType } from '@/network/edition/edition';
import { refreshAccountDetail } from '../account/futuresAccount';
import { changeFutures, FutureAccountType } from '../account/requests';

export interface CreatedOrder {
  id: string;
}

export interface CustomOrderRequest extends Fields {
  /** Whose money it is about: the futures account's where nothing is said. */
  accountType?: AccountTradeType;
}

const post = (
  path: string,
  { accountType = FutureAccountType, ...order }: CustomOrderRequest,
  once?: string,
  txnID: unknown = '',
): Observable<CreatedOrder> => {
  const body = { accountType, ...order, confirmed_sensitive: true, txn_id: txnID };
  // What it has opened can be closed, and guarded, as soon as the account is known.
  return changeFutures(path, body, { accountType, once }).pipe(
    tap(refreshAccountDetail),
    map(createdAs('id')),
  );
};

const version = '/apis/fapi/v2';
/** By the whole path the order is known as one that needs a signature of the device. The host may bring its beginning. */
const orderPath = () => (hosts().futureApiHostV2.endsWith(version) ? '/order' : `${version}/order`);

/** Places an order by hand, of futures or of coins. `txnID` proves that the user has confirmed a large one. */
export const postCustomOrder = (
  request: CustomOrderRequest,
  once?: string,
  txnID?: unknown,
): Observable<CreatedOrder> => post(orderPath(), request, once, txnID);

/** For orders that are too large to reach the market at once. */
export const postTwapOrderApi = (
  request: CustomOrderRequest,
  once?: string,
  txnID?: unknown,
): Observable<CreatedOrder> => post('/order/twap', request, once, txnID);
