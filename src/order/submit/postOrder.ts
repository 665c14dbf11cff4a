import { map, type Observable } from 'rxjs';
import { changeFutures, FutureAccountType } from '@/futures/requests';
import type { AccountTradeType } from '@/network/edition/edition';
import { createdAs, type Fields, hosts } from '@/network/request/ask';

export interface CreatedOrder {
  id: string;
}

export interface CustomOrderRequest extends Fields {
  /** Whose money it is about: the futures account's where nothing is said. */
  accountType?: AccountTradeType;
}

const version = '/apis/fapi/v2';
/** By the whole path the order is known as one that needs a signature of the device. The host may bring its beginning. */
const orderPath = () => (hosts().futureApiHostV2.endsWith(version) ? '/order' : `${version}/order`);

/** Places an order by hand, of futures or of coins. `txnID` proves that the user has confirmed a large one. */
export const postOrder = (
  { accountType = FutureAccountType, ...order }: CustomOrderRequest,
  once?: string,
  txnID: unknown = '',
  path = orderPath(),
): Observable<CreatedOrder> => {
  const body = { accountType, ...order, confirmed_sensitive: true, txn_id: txnID };
  return changeFutures(path, body, { accountType, once }).pipe(map(createdAs('id')));
};
