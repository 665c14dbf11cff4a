import { filter, map, type Observable } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { convertToExchangeOrder } from '../read/convertToExchangeOrder';
import type { ExchangeOrder } from '../read/ExchangeOrder';

/** Changed bots. A record that can't be shown is left out. */
export const getBotOrderObservable = (): Observable<ExchangeOrder> =>
  accountWebSocket.getDataObservable(DataType.botOrder).pipe(
    map((record) => convertToExchangeOrder(record)),
    filter((order) => order !== undefined),
  );
