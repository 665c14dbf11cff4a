import { map, type Observable } from 'rxjs';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { hosts, sendQuery } from '@/network/request/requests';

/** `parseOrder` is the converted record. Undefined if this version of the app can't convert it. */
export type SharedOrder = Data & { parseOrder?: ExchangeOrder };

/** Loads a shared bot, with its record converted for the app, except for `unconvertedTypes`. */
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
