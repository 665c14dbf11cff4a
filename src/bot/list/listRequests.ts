import { EMPTY, expand, map, type Observable, reduce } from 'rxjs';
import { botUrl, extraCredentialsOf } from '@/bot/kinds/botPaths';
import { isManualOrderType } from '@/bot/kinds/isManualOrderType';
import { kindOf } from '@/bot/kinds/kinds';
import { convertToExchangeOrder, convertUnknownBot } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { isOrderType } from '@/bot/read/innerRecords';
import {
  type Data,
  requireList,
  toNumberOrNaN,
  toPageCursor,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { malformedReplyError } from '@/network/request/reply';
import { type Fields, hosts, omitEmptyFields, sendChange, sendQuery } from '@/network/request/requests';

// Requests for the lists of the user's bots. In names, as in the servers' records, a bot is an "order": an `ExchangeOrder` is a bot.
// Only `BotWithOrderCounts` is about the orders that a bot has placed on the market.

export interface OrderPage {
  /** Undefined on the last page. */
  nextPageToken?: string;
  /** Bots. */
  orders: ExchangeOrder[];
}

/** Converts records of bots. Throws if none is readable, as an empty list would mean that the user has no bots. */
export const convertBots = (response: unknown): ExchangeOrder[] => {
  const received = requireList(response).filter(({ hm_order_type: type }) => !isManualOrderType(type));
  const bots = received.flatMap(
    (record) => convertToExchangeOrder(record) ?? convertUnknownBot(record) ?? [],
  );
  if (received.length && !bots.length) throw malformedReplyError(received);
  return bots;
};

/** A response without a list means that there are no bots. */
export const toOrderPage = (response: unknown): OrderPage => {
  const { next_page_token, results = [] } = toRecordOrEmpty(response);
  return { nextPageToken: toPageCursor(next_page_token), orders: convertBots(results) };
};

/** Fields that `filterFields` doesn't convert are sent under their own names. */
export interface BotListFilter {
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
  /** Option for coin-margined grids. Its effect is undocumented. */
  separate_grid_coin_margined?: boolean;
  /** Separated by commas. */
  exclude_order_types?: string;
}

export const filterFields = (filter: BotListFilter): Fields => {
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

/** One page of the user's bots, despite "all" in the name. */
export const queryAllBotOrdersV5 = (filter: BotListFilter = {}): Observable<OrderPage> =>
  sendQuery(`${hosts().tradingBotApiHost}/orders/`, filterFields(filter)).pipe(map(toOrderPage));

/** All running bots. Page tokens refer to the last record, so that no bot is missed between pages. */
export const queryAllRuningBotOrders = (filter: Omit<BotListFilter, 'status' | 'pageToken'> = {}) => {
  const pageOf = (pageToken?: string) => queryAllBotOrdersV5({ ...filter, status: 'running', pageToken });
  return pageOf().pipe(
    expand(({ nextPageToken: next }) => (next ? pageOf(next) : EMPTY)),
    reduce((bots: ExchangeOrder[], { orders }) => [...bots, ...orders], []),
  );
};

export interface BotWithOrderCounts {
  /** The bot, which can have any type. */
  gridOrder: ExchangeOrder;
  /** Numbers of open and completed orders that the bot has placed on the market. */
  openOrdersCount: number;
  closeOrdersCount: number;
}

/**
 * Numbers of orders that a bot has placed on the market. The server sends the number of all orders, with that of the completed ones
 * (`hm_order_data`) or that of the open ones (the record itself). Types without such numbers get 0.
 */
const placedOrderCountsOf = (type: string, record: Data) => {
  const source = kindOf(type)?.orderCountsIn;
  if (!source) return { openOrdersCount: 0, closeOrdersCount: 0 };
  if (source === 'hm_order_data') {
    const data = toRecordOrEmpty(record.hm_order_data);
    const all = toNumberOrNaN(data.exchange_order_count);
    const completed = toNumberOrNaN(data.closed_exchange_order_count);
    return { openOrdersCount: all - completed, closeOrdersCount: completed };
  }
  const all = toNumberOrNaN(record.placed_exchange_order_count);
  const open = toNumberOrNaN(record.exchange_open_orders_count);
  return { openOrdersCount: open, closeOrdersCount: all - open };
};

/** Converts a record, with a default type in case that its own is missing or unknown. */
const convertWithDefaultType = (type: string, record: Data) =>
  convertToExchangeOrder(isOrderType(record.hm_order_type) ? record : { ...record, hm_order_type: type });

/** One bot of any type by its id, with the numbers of its orders. */
export const queryGridOrderBasicByIdWithRestApi = (
  id: string,
  type: string,
): Observable<BotWithOrderCounts> =>
  sendQuery(botUrl('detail', type, `${id}/`), {}, extraCredentialsOf(type)).pipe(
    map((response) => {
      const record = toRecordOrEmpty(response);
      const bot = convertWithDefaultType(type, record);
      if (!bot) throw new Error('The bot can not be shown');
      return { gridOrder: bot, ...placedOrderCountsOf(type, record) };
    }),
  );

/** One page of the bots in a group. */
export const queryGroupOrderList = (groupId: string, pageToken?: string, status = 'running') =>
  sendQuery(`${hosts().tradingBotApiHost}/order_group/${encodeURIComponent(groupId)}/orders/`, {
    status,
    ...omitEmptyFields({ page_token: pageToken }),
  }).pipe(map(toOrderPage));

/** The record of the group itself. */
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
