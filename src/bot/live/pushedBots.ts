import type { Observable } from 'rxjs';
import { accountWebSocket, DataType } from '@/account/stream/accountWebSocket';
import { type Data, toOptionalId, toRecordOrEmpty } from '@/network/answer/fields';

/** Push messages about changed bots. They contain the whole record, or only the changed fields. */
export const botPushes = (): Observable<Data> => accountWebSocket.getDataObservable(DataType.botOrder);

/** Id of the bot in a push message. */
export const botIdOfPush = (push: Data): string | undefined =>
  toOptionalId(push.hm_order_id) ?? toOptionalId(toRecordOrEmpty(push.hm_order_data).hm_order_id);
