import { map, type Observable } from 'rxjs';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** Response with a shared bot. `parseOrder`: the bot, converted for the app. Undefined if this version can't convert it. */
export type SharedOrder = Data & { parseOrder?: ExchangeOrder };

/**
 * Loads a shared bot. `unconvertedTypes`: types of bots for which the caller only needs the response, so that `parseOrder` stays
 * undefined. Spare: no page uses this parameter at present.
 */
export const queryOrderShare = (
  shareId: string,
  unconvertedTypes: readonly string[] = [],
): Observable<SharedOrder> =>
  sendQuery(
    `${hosts().TRADE_HOST}/orders/order_share/${encodeURIComponent(shareId)}`,
    {},
    { authType: AuthType.None },
  ).pipe(
    map((response) => {
      const data = toRecordOrEmpty(response);
      if (!Object.keys(data).length) throw { code: -1, message: 'no data' };
      const order = toRecordOrEmpty(data.hm_order);
      if (unconvertedTypes.includes(String(order.hm_order_type))) return { ...data, parseOrder: undefined };
      const parseOrder = convertToExchangeOrder(order);
      return { ...data, parseOrder: parseOrder && { ...parseOrder, id: String(data.hm_order_id) } };
    }),
  );
