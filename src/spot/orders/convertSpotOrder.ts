import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayOf } from '@/market/pair/displayOf';
import {
  toNumberOrNaN,
  toNumberOrZero,
  toOptionalId,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { convertState, isRunningState } from '@/order/orderState';
import type { SpotOrder } from './SpotOrder';

const spotTypes = [ExchangeOrderType.limit, ExchangeOrderType.market, ExchangeOrderType.post] as const;

/** Fee of an order. For a filled order, a missing fee or fee coin is unknown, not 0. */
const feeOf = (feeRecord: unknown, quote: string, filled: number) => {
  const { cost, currency } = toRecordOrEmpty(feeRecord);
  const fee = filled === 0 ? toNumberOrZero(cost) : toNumberOrNaN(cost);
  if (fee && currency) return { fee, feeCoin: String(currency).toUpperCase() };
  // A fee of 0 needs no coin. Any other fee is unknown without its coin.
  return { fee: fee === 0 ? 0 : Number.NaN, feeCoin: quote.toUpperCase() };
};

/** Value of what was filled, calculated at the limit price if the server omits it. 0 without fills. */
const filledValueOf = (cost: unknown, filled: number, price: number): number => {
  const receivedValue = toNumberOrZero(cost);
  if (receivedValue !== 0) return receivedValue;
  if (filled === 0) return 0;
  // Market orders have a price of 0.
  return price > 0 ? filled * price : Number.NaN;
};

/** Converts a server record. Undefined for bots and other orders. `pair`: pass it if known, to avoid a lookup. */
export const convertSpotOrder = (
  order: unknown,
  pair?: Pick<ExchangeSymbol, 'baseDisplay' | 'isLeverage'>,
): SpotOrder | undefined => {
  if (!isRecord(order)) return undefined;
  const type = spotTypes.find((spotType) => spotType === order.type);
  if (!type) return undefined;
  const symbol = String(order.symbol ?? '');
  const [base = '', quote = ''] = symbol.split('/');
  const { baseDisplay, isLeverage = false } = pair ?? displayOf(base, quote);
  // Market orders have no price, and those by value no amount: missing numbers are 0 there, and unknown elsewhere.
  const parseNumber = type === ExchangeOrderType.market ? toNumberOrZero : toNumberOrNaN;
  const price = parseNumber(order.price);
  const amount = parseNumber(order.amount);
  const filled = toNumberOrNaN(order.filled);
  // The app never displays more than was ordered. Market orders by value have no ordered amount.
  const filled_amount = amount > 0 ? Math.min(amount, filled) : filled;
  // Includes everything that was filled, as the server's `cost` does.
  const filled_value = filledValueOf(order.cost, filled, price);
  const average = toNumberOrZero(order.average) || filled_value / filled;
  const state = convertState(order.status, filled > 0);
  const lastTradeTime = toTimestamp(order.lastTradeTimestamp ?? order.last_trade_timestamp) || undefined;
  return {
    id: toOptionalId(order.id) ?? '',
    orderType: type,
    base,
    quote,
    symbol,
    baseDisplay,
    isLeverage,
    timestamp: toTimestamp(order.timestamp),
    lastTradeTime,
    state,
    isRunning: isRunningState(state),
    originOrderData: order,
    exchangeCustomOrder: {
      side: String(order.side ?? ''),
      type,
      price,
      amount,
      avgDealPrice: filled === 0 ? 0 : average,
      filled_amount,
      filled_value,
      ...feeOf(order.fee, quote, filled),
      // Always empty at present.
      source: '',
    },
  };
};
