import { map, type Observable } from 'rxjs';
import { isClosedByUser } from '@/bot/detail/endReason';
import { findBotByRequest } from '@/bot/list/findBotByRequest';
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
      // Repeating the request of a bot that has completed, or ended by its own rules, would trade twice. If the user has closed the
      // bot, they can start the same one again, as a new request.
      return !isRunning && isClosedByUser(found) ? new CancelledSince(created) : created;
    }),
  );
