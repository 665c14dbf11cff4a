import { map, type Observable } from 'rxjs';
import type { Sent } from '@/component/change/findSent';
import { findBotByRequest } from '@/trade_api/bots/botLists';
import type { CreationResult } from '@/trade_api/bots/createOrder';
import type { Fields } from '@/trade_api/requests';

/** The bot that a lost answer was about. */
export const findCreated = (
  sent: Sent,
  bot: { type: string; body: Fields },
): Observable<CreationResult | undefined> =>
  findBotByRequest(sent, bot).pipe(
    map(
      (found) =>
        found && {
          status: found.state,
          orderId: found.id,
          orderType: found.orderType,
          orderData: found.originOrderData,
        },
    ),
  );
