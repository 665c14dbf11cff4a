// Interface of bots, which no page uses at present. Pages use `botOrders`, which also merges incomplete push messages.

import { filter, map, type Observable } from 'rxjs';
import { botPushes } from '@/bot/live/pushedBots';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Changed bots whose push messages contain the whole record. */
export const getBotOrderObservable = (): Observable<ExchangeOrder> =>
  botPushes().pipe(
    map((record) => convertToExchangeOrder(record)),
    filter((order) => order !== undefined),
  );
