import { map, type Observable } from 'rxjs';
import { findBotByRequest } from '@/bot/list/listRequests';
import { CalledOff, type Found } from '@/change/change';
import type { Sent } from '@/change/lost/findSent';
import type { Fields } from '@/network/request/ask';
import type { CreationResult } from './createOrder';

/** The bot that a lost answer was about. */
export const findCreated = (
  sent: Sent,
  bot: { type: string; body: Fields },
): Observable<Found<CreationResult>> =>
  findBotByRequest(sent, bot).pipe(
    map((found) => {
      if (!found) return undefined;
      const { state: status, id: orderId, orderType, originOrderData: orderData, isRunning } = found;
      const created = { status, orderId, orderType, orderData };
      // The same bot, started again after this one has ended, is another one.
      return isRunning ? created : new CalledOff(created);
    }),
  );
