import { map, type Observable } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { rowsSince } from '@/network/query/pagesUntil';
import type { Fields } from '@/network/request/requests';
import { queryAllBotOrdersV5 } from './listRequests';

/** Fields with the investment, or with the prices of a stop-limit order, in requests and records. */
const amountFieldNames = /invest|^(amount|quantity|stop|limit)$/;

/** Fields with the direction. Another device may have started a bot with the opposite one. */
const directionFieldNames = /^(trend|side|smart_type)$/;

/** Flattens a record for comparison with a request. */
const toRow = (bot: ExchangeOrder): Data => {
  const { id, orderType, base, quote, timestamp, copyFrom, originOrderData } = bot;
  const { client_order_id, hm_order_data } = originOrderData;
  const received = toRecordOrEmpty(hm_order_data);
  return { ...received, id, client_order_id, orderType, base, quote, timestamp, copyFrom };
};

/** Finds the bot created by a request whose response was lost. Emits undefined if there is none. */
export const findBotByRequest = (
  sent: SentRequest,
  { type, body }: { type: string; body: Fields },
): Observable<ExchangeOrder | undefined> => {
  const { base, quote, copy_type, copy_from, copy_hm_order_id } = body;
  // Records have a single field for the copied bot, requests two.
  const copyFrom = copy_type === 'copy_trade' ? copy_from : copy_hm_order_id;
  const comparedFields = Object.fromEntries(
    Object.entries(body).filter(
      ([name, value]) => directionFieldNames.test(name) || (amountFieldNames.test(name) && Number(value) > 0),
    ),
  );
  // Without a type, the user's bot groups would come before the newest bots.
  return rowsSince(
    (pageToken) =>
      queryAllBotOrdersV5({ orderTypes: [type], pageToken }).pipe(
        map(({ orders, nextPageToken }) => ({ rows: orders, next: nextPageToken })),
      ),
    'timestamp',
    sent.since,
  ).pipe(
    map((orders) => {
      const found = findCreatedRecord(
        orders.map(toRow),
        sent,
        { id: 'id', requestId: 'client_order_id', time: 'timestamp' },
        { ...comparedFields, orderType: type, base, quote, copyFrom },
      );
      return orders.find(({ id }) => id === found?.id);
    }),
  );
};
