import { filter, map, type Observable } from 'rxjs';
import { botPushes } from '@/bot/live/pushedBots';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

// Spare: pages follow `botOrders`, which also knows what a push has left out.

/** Changed bots that were pushed as whole records. */
export const getBotOrderObservable = (): Observable<ExchangeOrder> =>
  botPushes().pipe(
    map((record) => convertToExchangeOrder(record)),
    filter((order) => order !== undefined),
  );
