import type { Observable } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { type Data, dataOf, idOf } from '@/network/answer/fields';

/** What is told about changed bots: a whole record, or only what has changed of it. */
export const botPushes = (): Observable<Data> => accountWebSocket.getDataObservable(DataType.botOrder);

/** Which bot a push is about. */
export const pushedId = (push: Data): string | undefined =>
  idOf(push.hm_order_id) ?? idOf(dataOf(push.hm_order_data).hm_order_id);
