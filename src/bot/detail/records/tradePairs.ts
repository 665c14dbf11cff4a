import { map, type Observable, reduce } from 'rxjs';
import { profitRulesOf } from '@/bot/detail/profits';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toDecimalText } from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';
import { type PairedOrder, queryGridPairedCloseOrderListV2 } from './pairedOrders';
import { pageByPage, type RecordPage } from './recordPage';
import { hasTraded, toTrade, type Trade } from './trades';

/** Marks orders that have no counterpart: sales of the initial coins, orders at the closing, and simulated sales. */
export const PairedInfoTag = stringEnum('INIT_SELL', 'BALANCE_ORDER', 'VIRTUAL_SELL');

/** A purchase and its sale, or only the first of them. */
export interface TradePair {
  buy?: Trade;
  sell?: Trade;
  /** Profit of both after fees. */
  profit: string;
  tag?: string;
}
export const toTradePair = ({ buyOrder, sellOrder, profit, tag, origin }: PairedOrder): TradePair => ({
  buy: buyOrder && toTrade(buyOrder.originOrderData),
  sell: sellOrder && toTrade(sellOrder.originOrderData),
  // The original text keeps all decimals.
  profit: toDecimalText(origin.profit ?? profit),
  tag,
});

/** The first order identifies the pair, as the second one is added later. */
export const idOfPair = ({ buy, sell }: TradePair) => {
  const [first] = [buy, sell].filter((trade) => trade !== undefined).toSorted((a, b) => a.time - b.time);
  return first?.id ?? '';
};

type Trader = Pick<ExchangeOrder, 'id' | 'orderType' | 'isPublished'>;

/** A page of a grid's trades. `trend`: only those of the long or short part of a grid that has both. */
export const tradePairs = (
  { id, orderType, isPublished }: Trader,
  pageToken?: string,
  trend?: string,
  limit = 20,
): Observable<RecordPage<TradePair>> =>
  queryGridPairedCloseOrderListV2({ orderId: id, orderType, isPublished, limit, pageToken, trend }).pipe(
    map(({ pairedOrderList, nextPageToken }) => ({
      next: nextPageToken,
      records: pairedOrderList
        // Hides sales that the server marks as simulated. Only grids of the type `gridV3` have them.
        .filter(
          ({ sellOrder }) =>
            !profitRulesOf(orderType).hasVirtualSales || sellOrder?.tag !== PairedInfoTag.VIRTUAL_SELL,
        )
        .map(toTradePair),
    })),
  );

const [maxPages, pageSize] = [5, 100];

/** Trades of a grid for display in a chart. `isWhole` is false if there are more than the chart can show. */
export const tradesForChart = (bot: Trader): Observable<{ trades: Trade[]; isWhole: boolean }> => {
  const fetchPage = (token?: string) => tradePairs(bot, token, undefined, pageSize);
  return pageByPage(fetchPage, maxPages).pipe(
    reduce(
      ({ trades }, { records, next }) => ({
        trades: [
          ...trades,
          ...records.flatMap(({ buy, sell }) => [buy, sell].filter((trade) => trade !== undefined)),
        ],
        isWhole: !next,
      }),
      { trades: [] as Trade[], isWhole: true },
    ),
    map(({ trades, isWhole }) => ({ trades: trades.filter(hasTraded), isWhole })),
  );
};
