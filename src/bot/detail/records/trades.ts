import { map, type Observable } from 'rxjs';
import { type Data, toDecimalText, toOptionalText, toTimestamp } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import { isRunningServerState } from '@/order/orderState';
import { queryDCACustomOrders } from './exchangeOrders';
import type { RecordPage } from './recordPage';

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
const firstAmount = (...values: unknown[]) => {
  const knownValues = values.map(toDecimalText).filter((text) => text !== 'NaN');
  return knownValues.find((text) => !new SafeDecimal(text).isZero()) ?? (knownValues.length ? '0' : 'NaN');
};

/** Whether the order was filled at least partly. True if the amount is unknown ("NaN"). */
export const hasTraded = ({ amount }: Trade) => amount !== '0';

const coinOf = (coin: unknown) => toOptionalText(coin)?.toUpperCase() ?? '';
/** Converts a fee to the quote coin. "NaN" for other coins, whose price is unknown here. */
const feeInQuote = ({ fee, fee_coin, base, quote }: Data, price: string): string => {
  const [amount, coin] = [firstAmount(fee), coinOf(fee_coin)];
  if (amount === '0' || !coin || coin === coinOf(quote)) return amount;
  return coin === coinOf(base) ? new SafeDecimal(amount).times(price).toFixed() : 'NaN';
};

/** What the order has traded so far. Values are "0" before the first fill, and "NaN" if unknown. */
const fillOf = (order: Data, isOpen: boolean) => {
  const filledAmount = firstAmount(order.filled, order.traded_amount);
  // Open orders can omit the amount until the first fill.
  const amount = isOpen && filledAmount === 'NaN' ? '0' : filledAmount;
  if (amount === '0') return { amount, value: '0', averagePrice: '0' };
  const value = firstAmount(order.cost, order.traded_cost);
  return { amount, value, averagePrice: new SafeDecimal(value).div(amount).toFixed() };
};

/** Converts an order. Its fields have different names in different services. */
export const toTrade = (order: Data): Trade => {
  const isOpen = isRunningServerState(order.status);
  const { amount, value, averagePrice } = fillOf(order, isOpen);
  const price = firstAmount(order.average, order.average_price, averagePrice, order.price);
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
