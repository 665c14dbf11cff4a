import { defer, type Observable } from 'rxjs';
import { type CreatedOrder, postOrder } from '@/futures/orders/manualOrder';
import { displayedBestPrices } from '@/market/depth/displayedBestPrices';
import { AccountTradeType } from '@/network/edition/edition';
import { checkSpotSize, spotSizeOf, type SpotUIOrder } from './spotOrderSize';

/** Locked while the form of a pair sends an order. */
export const spotFormLockKey = (symbol: string) => `spot/order/${symbol}`;

const typeOf = ({ orderType, isPostOnly, side }: SpotUIOrder) => {
  if (orderType === 'LIMIT') return isPostOnly ? 'POST' : 'LIMIT';
  // Sales need a quantity. With a value, a remainder of the coin could be left over.
  return side === 'BUY' ? 'MARKET' : 'MARKET_QTY';
};

/** Checks an order of the form, and converts it into the request. */
export const processSpotUIOrderRequest = (order: SpotUIOrder) => {
  checkSpotSize(order);
  return {
    accountType: AccountTradeType.bot,
    symbol: order.symbol.symbol,
    type: typeOf(order),
    side: order.side,
    ...spotSizeOf(order),
  };
};

/**
 * Sends a new spot order. Spot orders use the endpoint of futures orders, and are paid from the spot account, which the servers
 * call `bot`. `requestId`: idempotency key. `txnID` proves that the user has verified a large order.
 */
export const createSpotOrder = (
  order: SpotUIOrder,
  requestId?: string,
  txnID?: unknown,
): Observable<CreatedOrder> =>
  defer(() => {
    // The request contains the best prices that the user saw: those of the form, or by default of the displayed order book.
    const { ask1 = 0, bid1 = 0 } = { ...displayedBestPrices(order.symbol), ...order };
    const request = processSpotUIOrderRequest(order);
    // Unknown prices are left out.
    const bestPrices = { ...(ask1 > 0 && { ask1 }), ...(bid1 > 0 && { bid1 }) };
    return postOrder({ ...request, ...bestPrices }, requestId, txnID);
  });
