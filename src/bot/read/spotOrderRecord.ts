/*
 * Turns a raw spot order record into the `SpotOrder` shape that the rest of the bot code reads.
 * The caller supplies the order type, which decides how strictly price and amount are read.
 * Amounts come first, since value, average price, state and fee are all derived from the filled
 * amount. A number that can't be determined ends up as NaN, so that it isn't mistaken for a real
 * 0.
 */
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { type Data, dataOf, idOf, numberOf, timeOf, toNumberOrNaN } from '@/network/answer/fields';
import { displayOf } from './displayOf';
import type { SpotOrder } from './ExchangeOrder';
import { convertState, isRunningState } from './orderState';

/** Fee of an order. For a filled order, a missing fee or fee coin is unknown, not 0. */
const feeOf = (received: unknown, quote: string, filled: number) => {
  const { cost, currency } = dataOf(received);
  const fee = filled === 0 ? numberOf(cost) : toNumberOrNaN(cost);
  // A fee of 0 needs no coin and stays 0, because `0 && NaN` is 0. A fee of 0.1 without a coin
  // becomes NaN, since its unit is unknown.
  return fee && currency
    ? { fee, feeCoin: String(currency).toUpperCase() }
    : { fee: fee && Number.NaN, feeCoin: quote.toUpperCase() };
};

export const convertSpotOrder = (
  order: Data,
  type: SpotOrder['orderType'],
  pair?: Pick<ExchangeSymbol, 'baseDisplay' | 'isLeverage'>,
): SpotOrder => {
  const symbol = String(order.symbol ?? '');
  const [base = '', quote = ''] = symbol.split('/');
  const { baseDisplay, isLeverage = false } = pair ?? displayOf(base, quote);
  // Market orders have no price, and those by value no amount.
  const read = type === ExchangeOrderType.market ? numberOf : toNumberOrNaN;
  const [price, amount, filled] = [read(order.price), read(order.amount), toNumberOrNaN(order.filled)];
  // Caps the fills at the ordered amount: 2.001 filled of 2 counts as 2. Without a positive
  // amount, as in market orders by value, there is nothing to cap by.
  const filled_amount = amount > 0 ? Math.min(amount, filled) : filled;
  // 0 without fills, even if the price is unknown.
  const filled_value = numberOf(order.cost) || (filled && filled * (price || Number.NaN));
  // Without an average from the server, a value of 300 for 3 coins gives 100. With no fills this
  // would be 0 / 0, so `avgDealPrice` checks for that case itself.
  const average = numberOf(order.average) || filled_value / filled_amount;
  const state = convertState(order.status, filled > 0);
  const lastTradeTime = timeOf(order.lastTradeTimestamp ?? order.last_trade_timestamp) || undefined;
  return {
    id: idOf(order.id) ?? '',
    orderType: type,
    base,
    quote,
    symbol,
    baseDisplay,
    isLeverage,
    timestamp: timeOf(order.timestamp),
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
      source: '',
    },
  };
};
