import { map, type Observable, reduce } from 'rxjs';
import { profitRulesOf } from '@/bot/detail/profits';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import { convertState, isRunningState } from '@/order/orderState';
import { type PairedOrder, queryDCACustomOrders, queryGridPairedCloseOrderListV2 } from './exchangeOrders';
import { pageByPage, type RecordPage } from './recordPage';

/** Cause of a trade by a bot that follows signals. `TAKEOVER`: by the exchange. The merges combine two positions. */
const SCTriggerSource = stringEnum(
  'SIGNAL',
  'PROFIT_STOP',
  'LOSS_STOP',
  'PARTIAL_PROFIT_STOP',
  'MANUAL',
  'NORMAL',
  'LIQUIDATION',
  'TAKEOVER',
  'INNERMERGE',
  'CROSSMERGE',
);
export type SCTriggerSource = keyof typeof SCTriggerSource;

/** An order that a bot has placed. Amounts are decimal texts. */
export interface Trade {
  id: string;
  isBuy: boolean;
  /** Not filled completely yet. */
  isOpen: boolean;
  base: string;
  quote: string;
  /** Average fill price, or the limit price of an open order. */
  price: string;
  amount: string;
  /** Value in the quote coin, without the fee. */
  value: string;
  /** Fee in the quote coin. */
  fee: string;
  /** Coin in which the fee was paid. */
  feeCoin: string;
  /** Milliseconds. */
  time: number;
  source?: SCTriggerSource;
}

/** Returns the first value that isn't 0: "0" if there is none, and "NaN" if all values are missing. */
const amountOf = (...values: unknown[]) => {
  const knownValues = values.map(toDecimalText).filter((text) => text !== 'NaN');
  return knownValues.find((text) => !new SafeDecimal(text).isZero()) ?? (knownValues.length ? '0' : 'NaN');
};

/** Whether the order was filled at least partly. True if the amount is unknown ("NaN"). */
export const hasTraded = ({ amount }: Trade) => amount !== '0';

const coinOf = (coin: unknown) => toOptionalText(coin)?.toUpperCase() ?? '';
/** Converts a fee to the quote coin. "NaN" for other coins, whose price is unknown here. */
const feeInQuote = ({ fee, fee_coin, base, quote }: Data, price: string): string => {
  const [amount, coin] = [amountOf(fee), coinOf(fee_coin)];
  if (amount === '0' || !coin || coin === coinOf(quote)) return amount;
  return coin === coinOf(base) ? new SafeDecimal(amount).times(price).toFixed() : 'NaN';
};

/** Converts an order. Its fields have different names in different services. */
export const toTrade = (order: Data): Trade => {
  // `false`: whether a cancelled order has fills doesn't matter here, as it isn't running in either case.
  const isOpen = isRunningState(convertState(order.status, false));
  // Open orders can omit the amount until the first fill.
  const amount = amountOf(order.filled, order.traded_amount, isOpen ? 0 : undefined);
  const value = amount === '0' ? '0' : amountOf(order.cost, order.traded_cost);
  const average = amount === '0' ? '0' : new SafeDecimal(value).div(amount).toFixed();
  const price = amountOf(order.average, order.average_price, average, order.price);
  return {
    id: toOptionalText(order.exchange_order_id ?? order.hm_order_id) ?? '',
    isBuy: order.side === 'buy',
    isOpen,
    base: toOptionalText(order.base) ?? '',
    quote: toOptionalText(order.quote) ?? '',
    price,
    amount,
    value,
    fee: amount === '0' ? '0' : (toOptionalText(order.fee_in_quote) ?? feeInQuote(order, price)),
    feeCoin: coinOf(order.fee_coin),
    time: toTimestamp(
      order.lastTradeTimestamp ?? order.last_trade_timestamp ?? order.timestamp ?? order.create_time,
    ),
    source: Object.values(SCTriggerSource).find((source) => source === order.trigger_source),
  };
};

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
        // Simulated sales are hidden.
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
        trades: [...trades, ...records.flatMap(({ buy, sell }) => [buy ?? [], sell ?? []].flat())],
        isWhole: !next,
      }),
      { trades: [] as Trade[], isWhole: true },
    ),
    map(({ trades, isWhole }) => ({ trades: trades.filter(hasTraded), isWhole })),
  );
};

/** Trades and open orders of a bot that buys in parts. */
export const partialTrades = (id: string, token?: string): Observable<RecordPage<Trade>> =>
  queryDCACustomOrders(id, token).pipe(
    map(({ results, next_page_token }) => ({
      next: next_page_token,
      records: results
        .map(({ originOrderData }) => toTrade(originOrderData))
        .filter((trade) => trade.isOpen || hasTraded(trade)),
    })),
  );
