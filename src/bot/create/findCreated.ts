import { map, type Observable } from 'rxjs';
import { findBotByRequest } from '@/trade_api/bots/botLists';
import type { CreationResult } from '@/trade_api/bots/createOrder';

/** The bot that a lost answer was about. */
export const findCreated = (once: string): Observable<CreationResult | undefined> =>
  findBotByRequest(once).pipe(
    map(
      (bot) =>
        bot && {
          status: bot.state,
          orderId: bot.id,
          orderType: bot.orderType,
          orderData: bot.originOrderData,
        },
    ),
  );
