import { EMPTY, expand, map, type Observable, reduce } from 'rxjs';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import { isManualOrderType } from '@/bot/kinds/isManualOrderType';
import { kindOf } from '@/bot/kinds/kinds';
import { convertToExchangeOrder, convertUnknownBot } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { displayedPairOf, displaySettingsOf } from '@/bot/read/futuresGridRecord';
import { isOrderKind } from '@/bot/read/innerRecords';
import { findCreatedRecord, type SentRequest } from '@/change/recovery/findCreatedRecord';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import {
  type Data,
  requireList,
  toNumberOrNaN,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { rowsSince } from '@/network/query/pagesUntil';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { isRecord } from '@/network/values';

export interface OrderPage {
  /** Undefined on the last page. */
  nextPageToken?: string;
  orders: ExchangeOrder[];
}

/** Converts records of bots. Throws if none is readable, as an empty list would mean that the user has no bots. */
export const convertAll = (response: unknown): ExchangeOrder[] => {
  const received = requireList(response).filter(({ hm_order_type: kind }) => !isManualOrderType(kind));
  const orders = received.flatMap(
    (record) => convertToExchangeOrder(record) ?? convertUnknownBot(record) ?? [],
  );
  if (received.length && !orders.length) throw malformedReplyError(received);
  return orders;
};

/** A response without a list means that there are no bots. */
export const toPage = (response: unknown): OrderPage => {
  const { next_page_token, results = [] } = toRecordOrEmpty(response);
  return { nextPageToken: toPageCursor(next_page_token), orders: convertAll(results) };
};

/** Fields that `filterFields` doesn't convert are sent under their own names. */
export interface BotFilter {
  orderTypes?: readonly string[];
  /** Also lists groups of these types. A group combines several bots of a user under one name. */
  order_group_sub_types?: readonly string[];
  exchange?: string;
  status?: 'running' | 'finished';
  pageToken?: string;
  pair?: { base: string; quote: string };
  copyType?: string;
  group_id?: string;
  /** Dual investment bots are excluded by default. */
  include_dual_auto?: boolean;
  separate_grid_coin_margined?: boolean;
  /** Separated by commas. */
  exclude_order_types?: string;
}

export const filterFields = (filter: BotFilter): Fields => {
  const { orderTypes, order_group_sub_types, pageToken, pair, copyType, ...rest } = filter;
  return omitEmptyFields({
    hm_order_types: orderTypes?.join(','),
    order_group_sub_types: order_group_sub_types?.join(','),
    page_token: pageToken,
    base: pair?.base,
    quote: pair?.quote,
    copy_type: copyType,
    ...rest,
  });
};

/** One page of the user's bots. */
export const queryAllBotOrdersV5 = (filter: BotFilter = {}): Observable<OrderPage> =>
  sendQuery(`${hosts().tradingBotApiHost}/orders/`, filterFields(filter)).pipe(map(toPage));

/** All running bots. Page tokens refer to the last record, so that no bot is missed between pages. */
export const queryAllRuningBotOrders = (filter: Omit<BotFilter, 'status' | 'pageToken'> = {}) => {
  const pageOf = (pageToken?: string) => queryAllBotOrdersV5({ ...filter, status: 'running', pageToken });
  return pageOf().pipe(
    expand(({ nextPageToken: next }) => (next ? pageOf(next) : EMPTY)),
    reduce((all: ExchangeOrder[], { orders }) => [...all, ...orders], []),
  );
};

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

export interface BotWithOrderCounts {
  gridOrder: ExchangeOrder;
  openOrdersCount: number;
  closeOrdersCount: number;
}

/** Numbers of open and completed orders. Their fields depend on the bot type: see `Kind.orderCounts`. */
const countsOf = (type: string, record: Data) => {
  const counts = kindOf(type)?.orderCounts;
  if (!counts) return { openOrdersCount: 0, closeOrdersCount: 0 };
  if (counts === 'data') {
    const data = toRecordOrEmpty(record.hm_order_data);
    // Here, the number of orders includes the completed ones.
    const closed = toNumberOrNaN(data.closed_exchange_order_count);
    return { openOrdersCount: toNumberOrNaN(data.exchange_order_count) - closed, closeOrdersCount: closed };
  }
  const open = toNumberOrNaN(record.exchange_open_orders_count);
  return {
    openOrdersCount: open,
    closeOrdersCount: toNumberOrNaN(record.placed_exchange_order_count) - open,
  };
};

/** Converts a record, with a default type in case that its own is missing or unknown. */
const convertWithDefaultType = (type: string, record: Data) =>
  convertToExchangeOrder(isOrderKind(record.hm_order_type) ? record : { ...record, hm_order_type: type });

/** One bot by its id. */
export const queryGridOrderBasicByIdWithRestApi = (
  id: string,
  type: string,
): Observable<BotWithOrderCounts> =>
  sendQuery(botUrl('detail', type, `${id}/`), {}, extraCredentialsOf(type)).pipe(
    map((response) => {
      const record = toRecordOrEmpty(response);
      const gridOrder = convertWithDefaultType(type, record);
      if (!gridOrder) throw new Error('The bot can not be shown');
      return { gridOrder, ...countsOf(type, record) };
    }),
  );

export const queryGroupOrderList = (groupId: string, pageToken?: string, status = 'running') =>
  sendQuery(`${hosts().tradingBotApiHost}/order_group/${encodeURIComponent(groupId)}/orders/`, {
    status,
    ...omitEmptyFields({ page_token: pageToken }),
  }).pipe(map(toPage));

export const queryGroupOrderDetail = (
  groupId: string,
  type = 'order_group',
): Observable<ExchangeOrder | undefined> =>
  sendQuery(`${hosts().tradingBotApiHost}/order_group/${encodeURIComponent(groupId)}/`).pipe(
    map((record) => convertWithDefaultType(type, toRecordOrEmpty(record))),
  );

/** Renames a group of bots, not the bots in it. */
export const OrderGroupRenameOrder = (
  { group_id, ...fields }: Fields & { group_id: string },
  requestId?: string,
) =>
  sendChange(`${hosts().tradingBotApiHost}/order_group/${encodeURIComponent(group_id)}/rename/`, fields, {
    once: requestId,
  });

/** Adds the displayed range to a leader's changed grid. */
const withDisplayedRange = (record: Data) => {
  const { top, bottom } = record;
  const [base, quote] = [String(record.base), String(record.quote)];
  const { mode } = displaySettingsOf(record, { base, quote });
  if (mode !== GridFuturesMode.coin_m) return { ...record, mode, topForUI: top, bottomForUI: bottom };
  const pair = displayedPairOf(base, quote, mode);
  const decimals = SymbolDataProvider.getSymbol(pair.base, pair.quote) ?? { precision: 2 };
  const toDisplayPrice = (price: unknown) =>
    typeof price === 'string' || typeof price === 'number' ? parsePriceForMode(price, decimals, mode) : price;
  // Inverted prices: the lower limit becomes the upper one.
  return { ...record, mode, topForUI: toDisplayPrice(bottom), bottomForUI: toDisplayPrice(top) };
};

interface CopyReference {
  /** Id of the copy, not of the leader's bot. */
  hm_order_id: string;
  hm_order_type: string;
  /** Time up to which the user has seen the leader's transfers, in milliseconds. */
  timestamp?: number;
}

/** Changes by the leaders of copied bots, by the id of the copy. */
export const fetchOrderNotificationList = (body: { order_list: CopyReference[] }): Observable<Data> =>
  queryWithBody(`${hosts().kolTApi}/order_notification_list`, body, { authType: AuthType.Access }).pipe(
    map((notices) =>
      Object.fromEntries(
        Object.entries(toRecordOrEmpty(notices)).map(([id, notice]) => [
          id,
          isRecord(notice) && isRecord(notice.adjust_params)
            ? { ...notice, adjust_params: withDisplayedRange(notice.adjust_params) }
            : notice,
        ]),
      ),
    ),
  );
