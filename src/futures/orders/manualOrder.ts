import { map, type Observable } from 'rxjs';
import { changeFutures, FutureAccountType } from '@/futures/requests';
import type { AccountTradeType } from '@/network/edition/edition';
import { type Fields, hosts, readCreatedId } from '@/network/request/requests';

export interface CreatedOrder {
  id: string;
}

export interface CustomOrderRequest extends Fields {
  /** Account that pays. Default: the futures account. */
  accountType?: AccountTradeType;
}

const version = '/apis/fapi/v2';
/** `riskData` adds the device signature to URLs that end with `/apis/fapi/v2/order`. Some hosts already contain `version`. */
const orderPath = () => (hosts().futureApiHostV2.endsWith(version) ? '/order' : `${version}/order`);

/**
 * Places a manual order, of futures or spot. `requestId`: idempotency key. `txnID` proves that the user has verified a large
 * order. `path`: another endpoint, for orders that are filled in slices.
 */
export const postOrder = (
  { accountType = FutureAccountType, ...order }: CustomOrderRequest,
  requestId?: string,
  txnID: unknown = '',
  path = orderPath(),
): Observable<CreatedOrder> => {
  // The server requires `confirmed_sensitive` in each order. It doesn't replace the verification of large ones.
  const body = { accountType, ...order, confirmed_sensitive: true, txn_id: txnID };
  return changeFutures(path, body, { accountType, requestId }).pipe(map(readCreatedId('id')));
};
