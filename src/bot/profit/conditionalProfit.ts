import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import type { SmartTradeOrder, TrailingStopOrder } from '@/bot/read/conditionalRecord';
import { percentOf } from './figures';

/**
 * A take-profit order that follows the price. One without a buy price sells coins that the user already has: what these
 * have cost is nobody's to tell, so that it has gained nothing by itself.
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
  if (isFromHoldings) return { ...order, investment, profit: 0 };
  const liveProfit = buy_amount > 0 ? latestPrice * buy_amount - investment : 0;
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
