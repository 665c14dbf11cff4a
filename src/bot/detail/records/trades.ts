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

/** For amounts that a response doesn't contain, or that can't be converted. Calculations with it result in `NaN`. */
const unknownAmount = 'NaN';

/** An order that a bot has placed, with the part that was filled so far. Amounts are decimal texts, or `unknownAmount`. */
export interface Trade {
  id: string;
  isBuy: boolean;
  /** Not filled completely yet. */
  isOpen: boolean;
  base: string;
  quote: string;
  /** Average fill price, or the limit price of an open order. */
  price: string;
  /** Filled amount in the base coin, "0" before the first fill. */
  amount: string;
  /** Value of the filled amount in the quote coin, without the fee. */
  value: string;
  /** Fee in the quote coin. */
  fee: string;
  /** Coin in which the fee was paid. */
  feeCoin: string;
  /** Milliseconds. */
  time: number;
  source?: SCTriggerSource;
}

/** Whether the order was filled at least partly. True if the amount is unknown. */
export const hasTraded = ({ amount }: Trade) => amount !== '0';

/**
 * Reads an amount that can be in one of several fields, whose names depend on the service. Fields with 0 only count if no other one
 * has an amount.
 */
const firstAmount = (...fields: unknown[]): string => {
  const amounts = fields.map(toDecimalText).filter((text) => text !== unknownAmount);
  const amount = amounts.find((text) => !new SafeDecimal(text).isZero());
  return amount ?? (amounts.length ? '0' : unknownAmount);
};

/** Amount and value that the order has traded so far. */
const fillOf = (order: Data, isOpen: boolean): Pick<Trade, 'amount' | 'value'> => {
  const amount = firstAmount(order.filled, order.traded_amount);
  // Open orders can omit the amount until the first fill.
  if (amount === '0' || (isOpen && amount === unknownAmount)) return { amount: '0', value: '0' };
  return { amount, value: firstAmount(order.cost, order.traded_cost) };
};

/** Average fill price. Before the first fill, all averages are 0, so this is the limit price. */
const priceOf = (order: Data, { amount, value }: Pick<Trade, 'amount' | 'value'>): string => {
  const calculatedAverage = amount === '0' ? '0' : new SafeDecimal(value).div(amount).toFixed();
  return firstAmount(order.average, order.average_price, calculatedAverage, order.price);
};

const coinOf = (coin: unknown) => toOptionalText(coin)?.toUpperCase() ?? '';

/** Fee in the quote coin. Unknown if it was paid in a third coin, as the response doesn't contain its price. */
const feeInQuote = (order: Data, price: string): string => {
  const convertedFee = toOptionalText(order.fee_in_quote);
  if (convertedFee !== undefined) return convertedFee;
  const [fee, coin] = [firstAmount(order.fee), coinOf(order.fee_coin)];
  // Without a coin, the fee is in the quote coin.
  if (fee === '0' || !coin || coin === coinOf(order.quote)) return fee;
  return coin === coinOf(order.base) ? new SafeDecimal(fee).times(price).toFixed() : unknownAmount;
};

/** Converts an order. Its fields have different names in different services. */
export const toTrade = (order: Data): Trade => {
  const isOpen = isRunningServerState(order.status);
  const { amount, value } = fillOf(order, isOpen);
  const price = priceOf(order, { amount, value });
  return {
    id: toOptionalText(order.exchange_order_id ?? order.hm_order_id) ?? '',
    isBuy: order.side === 'buy',
    isOpen,
    base: toOptionalText(order.base) ?? '',
    quote: toOptionalText(order.quote) ?? '',
    price,
    amount,
    value,
    fee: amount === '0' ? '0' : feeInQuote(order, price),
    feeCoin: coinOf(order.fee_coin),
    time: toTimestamp(
      order.lastTradeTimestamp ?? order.last_trade_timestamp ?? order.timestamp ?? order.create_time,
    ),
    source: Object.values(SCTriggerSource).find((source) => source === order.trigger_source),
  };
};

/** Trades and open orders of recurring purchases (DCA). Conditional and split orders have the same request. */
export const dcaTrades = (id: string, token?: string): Observable<RecordPage<Trade>> =>
  queryDCACustomOrders(id, token).pipe(
    map(({ results, next_page_token }) => ({
      next: next_page_token,
      records: results
        .map(({ originOrderData }) => toTrade(originOrderData))
        .filter((trade) => trade.isOpen || hasTraded(trade)),
    })),
  );
