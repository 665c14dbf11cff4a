import { filter, map, type Observable } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Changed bots. A record that can't be shown is left out. */
export const getBotOrderObservable = (): Observable<ExchangeOrder> =>
  accountWebSocket.getDataObservable(DataType.botOrder).pipe(
    map((record) => convertToExchangeOrder(record)),
    filter((order) => order !== undefined),
  );
