import { map, type Observable } from 'rxjs';
import { findBotByRequest } from '@/bot/list/listRequests';
import { CancelledSince, type SearchResult } from '@/change/change';
import type { SentRequest } from '@/change/recovery/findCreatedRecord';
import type { Fields } from '@/network/request/requests';
import type { CreationResult } from './createOrder';

/** The reason with which the server ends a bot that the user has closed. Some servers send a space. */
const closedByUser = /^user[ _]cancel$/;

/** Finds the bot created by a request whose response was lost. */
export const findCreated = (
  sent: SentRequest,
  bot: { type: string; body: Fields },
): Observable<SearchResult<CreationResult>> =>
  findBotByRequest(sent, bot).pipe(
    map((found) => {
      if (!found) return undefined;
      const {
        state: status,
        id: orderId,
        orderType,
        originOrderData: orderData,
        isRunning,
        msg = '',
      } = found;
      const created = { status, orderId, orderType, orderData };
      // If the user has closed the bot, starting the same one again is a new request. A bot that has ended by itself, such as a
      // completed order or by a stop-loss, has traded: repeating the request would trade twice.
      return !isRunning && closedByUser.test(msg) ? new CancelledSince(created) : created;
    }),
  );
