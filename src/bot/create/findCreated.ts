import { map, type Observable } from 'rxjs';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { findBotByRequest } from '@/bot/list/listRequests';
import { CancelledSince, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Fields } from '@/network/request/requests';
import type { CreationResult } from './createOrder';

/** Finds the bot created by a request whose response was lost. */
export const findCreated = (
  sent: SentRequest,
  bot: { type: string; body: Fields },
): Observable<SearchResult<CreationResult>> =>
  findBotByRequest(sent, bot).pipe(
    map((found) => {
      if (!found) return undefined;
      const { state: status, id: orderId, orderType, originOrderData: orderData, isRunning } = found;
      const created = { status, orderId, orderType, orderData };
      // A completed order has traded: repeating the request would trade twice. If the bot was closed instead, the user can start
      // the same one again, as a new request.
      return isRunning || status === ExchangeOrderStatus.filled ? created : new CancelledSince(created);
    }),
  );
