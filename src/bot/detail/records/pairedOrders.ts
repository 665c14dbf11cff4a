import { map, type Observable } from 'rxjs';
import { botUrl, usesNewerService } from '@/bot/kinds/botPaths';
import {
  type Data,
  toNumberOrNaN,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { omitEmptyFields, sendQuery } from '@/network/request/requests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { toBotOrder } from './exchangeOrders';
import { publicRecords, type RecordsReference } from './publicRecords';

/** A trade of a grid: a purchase and its sale, or only one of them. */
export interface PairedOrder {
  buyOrder?: SpotOrder;
  sellOrder?: SpotOrder;
  /** Profit of both orders after fees. */
  profit: number;
  /** Marks special trades: see `PairedInfoTag` in `tradePairs.ts`. */
  tag?: string;
  origin: Data;
}

const toPaired = (pair: Data): PairedOrder => {
  const [buyOrder, sellOrder] = [pair.buy_order, pair.sell_order].map((order) => {
    // Removes a missing order.
    const [record] = toRecordList([order]);
    return record && { ...toBotOrder(record), tag: toOptionalText(record.tag) };
  });
  return {
    buyOrder,
    sellOrder,
    profit: toNumberOrNaN(pair.profit),
    tag: toOptionalText(pair.tag),
    origin: pair,
  };
};

/** Converts a page of a grid's trades. Despite its name, it sends no request. */
export const queryGridPairedCloseOrderListV2Handle = (response: unknown) => ({
  pairedOrderList: toRecordList(toRecordOrEmpty(response).results).map(toPaired),
  nextPageToken: toPageCursor(toRecordOrEmpty(response).next_page_token) ?? null,
});

/**
 * Trades of a grid, as pairs of a purchase and a sale. `only_paired` omits those of which only one has been executed. `trend`:
 * "long" or "short", for one of the two grids of a hedge.
 */
export const queryGridPairedCloseOrderListV2 = ({
  orderType,
  orderId,
  isPublished,
  pageToken,
  limit,
  only_paired,
  trend,
}: RecordsReference & {
  pageToken?: string;
  limit?: number;
  only_paired?: boolean;
  trend?: string;
}): Observable<{ pairedOrderList: PairedOrder[]; nextPageToken: string | null }> => {
  const list = 'paired_exchange_orders';
  // Hedges are handled by the newer service, and by the one for published bots. The older service doesn't expect this field.
  const acceptsTrend = isPublished || usesNewerService('ordersAndTrades', orderType);
  const query = omitEmptyFields({
    page_token: pageToken,
    limit,
    only_paired,
    trend: acceptsTrend ? trend : undefined,
  });
  return (
    isPublished
      ? publicRecords(list, { orderId, orderType }, query)
      : sendQuery(botUrl('ordersAndTrades', orderType, `${orderId}/${list}/`), query)
  ).pipe(map(queryGridPairedCloseOrderListV2Handle));
};
