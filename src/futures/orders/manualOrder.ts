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

const apiPath = '/apis/fapi/v2';
/**
 * Path of orders after the host's URL, which on some servers ends with `apiPath` already. The whole URL must contain `apiPath`: by
 * it, `riskData.ts` recognizes the requests that need a device signature.
 */
const orderPath = () => (hosts().futureApiHostV2.endsWith(apiPath) ? '/order' : `${apiPath}/order`);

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
