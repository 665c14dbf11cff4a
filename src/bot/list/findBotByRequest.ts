import { map, type Observable } from 'rxjs';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { type Data, toRecordOrEmpty } from '@/network/answer/fields';
import { rowsSince } from '@/network/query/pagesUntil';
import type { Fields } from '@/network/request/requests';
import { queryAllBotOrdersV5 } from './listRequests';

// If the response to a request for a new bot is lost, its bot is found by what the user has chosen. The server repeats the fields of
// the request in the bot's `hm_order_data`, under the same names.

/** Direction in which a bot or order trades. Another device may have started one with the opposite direction. */
const directionFields: ReadonlySet<string> = new Set(['trend', 'side', 'smart_type']);
/** Size and prices of a single order, such as a stop-limit order. */
const orderFields: ReadonlySet<string> = new Set(['amount', 'quantity', 'stop', 'limit']);
/** Whether a field says how much is traded. Bots have several names for their investment, such as `quote_total_investment`. */
const isAmountField = (name: string) => name.includes('invest') || orderFields.has(name);

/** Converts a bot to a flat record, for comparison with a request. */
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
      ([name, value]) => directionFields.has(name) || (isAmountField(name) && Number(value) > 0),
    ),
  );
  return rowsSince(
    (pageToken) =>
      // The newest bots come first, but only with a type: otherwise, the list begins with the user's groups of bots.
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
