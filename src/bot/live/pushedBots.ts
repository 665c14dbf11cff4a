import { filter, map, type Observable } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';

/** What is told about changed bots: a whole record, or only what has changed of it. */
export const botPushes = (): Observable<Data> => accountWebSocket.getDataObservable(DataType.botOrder);

/** Changed bots. A record that can't be shown by itself is left out. */
export const getBotOrderObservable = (): Observable<ExchangeOrder> =>
  botPushes().pipe(
    map((record) => convertToExchangeOrder(record)),
    filter((order) => order !== undefined),
  );
