import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import type { SmartTradeOrder, TrailingStopOrder } from '@/bot/read/conditionalRecord';
import { percentOf } from './figures';

/** It has met its trigger price, and now waits for the price to fall back from its top. */
export const followsPrice = ({ state }: Pick<TrailingStopOrder, 'state'>) =>
  state === 'state_stop_price_test';

/**
 * A take-profit order that follows the price. One without a buy price sells coins that the user already has: nobody knows what
 * these have cost, so that its gain is what it brings above its trigger price.
 */
export const _calcTrailingStopProfit = (
  order: TrailingStopOrder,
  state: ExchangeOrderStatus,
): TrailingStopOrder => {
  const { buy, buy_amount, average_buy_price, trigger, amount, latestPrice } = order;
  const isFromHoldings = buy === 0;
  const boughtFor = buy_amount > 0 ? (average_buy_price || buy) * buy_amount : buy * amount;
  const investment = isFromHoldings ? trigger * amount : boughtFor;
  const isActive = state === ExchangeOrderStatus.submitted || state === ExchangeOrderStatus.canceling;
  const held = isFromHoldings && followsPrice(order) ? amount : buy_amount;
  const liveProfit = held > 0 ? latestPrice * held - investment : 0;
  return { ...order, investment, profit: isActive ? liveProfit : order.trailing_stop_profit };
};

/** A purchase and a sale, or one of the two. One that only sells has gained nothing by itself. */
export const calcSmartTradeProfit = (
  order: SmartTradeOrder,
  { isRunning, price }: { isRunning: boolean; price: number },
): SmartTradeOrder => {
  const { average_buy_price, buy_amount, trailing_stop_profit } = order;
  const investment = average_buy_price * buy_amount;
  if (!buy_amount) return { ...order, profitPercent: 0 };
  const liveProfit = price * buy_amount - investment;
  return { ...order, profitPercent: percentOf(isRunning ? liveProfit : trailing_stop_profit, investment) };
};
