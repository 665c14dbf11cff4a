import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import type { SmartTradeOrder, TrailingStopOrder } from '@/bot/read/conditionalRecord';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { SmartTradeType } from '@/bot/terms';
import { percentOf } from './figures';

/** The trigger price was reached, and the bot waits for the price to fall from its highest value. */
export const followsPrice = ({ state }: Pick<TrailingStopOrder, 'state'>) =>
  state === 'state_stop_price_test';

/**
 * Adds the investment and the profit of a trailing take-profit: a bot that sells when the price has fallen by a percentage from its
 * highest value. With a purchase price (`buy`), it buys the coins first. Otherwise, it sells coins that the user already has. As
 * their cost is unknown, their profit is what they have gained since the trigger price.
 */
export const _calcTrailingStopProfit = (
  order: TrailingStopOrder,
  botStatus: ExchangeOrderStatus,
): TrailingStopOrder => {
  const { buy, buy_amount, average_buy_price, trigger, amount, latestPrice } = order;
  const isFromHoldings = buy === 0;
  // Before the purchase, its planned cost.
  const purchaseCost = buy_amount > 0 ? (average_buy_price || buy) * buy_amount : buy * amount;
  const investment = isFromHoldings ? trigger * amount : purchaseCost;
  const isActive = botStatus === ExchangeOrderStatus.submitted || botStatus === ExchangeOrderStatus.canceling;
  // Existing coins have no profit before the trigger price is reached: the quantity is then `buy_amount`, which is 0 for them.
  const quantity = isFromHoldings && followsPrice(order) ? amount : buy_amount;
  const liveProfit = quantity > 0 ? latestPrice * quantity - investment : 0;
  return { ...order, investment, profit: isActive ? liveProfit : order.trailing_stop_profit };
};

/** Adds the profit in percent of the purchase: 0 without one, as for orders that only sell. */
export const calcSmartTradeProfit = (
  order: SmartTradeOrder,
  { isRunning, price }: { isRunning: boolean; price: number },
): SmartTradeOrder => {
  const { average_buy_price, buy_amount, trailing_stop_profit } = order;
  const investment = average_buy_price * buy_amount;
  if (!buy_amount) return { ...order, profitPercent: 0 };
  const liveProfit = price * buy_amount - investment;
  // After closing, `trailing_stop_profit` is the final profit.
  return { ...order, profitPercent: percentOf(isRunning ? liveProfit : trailing_stop_profit, investment) };
};

/** Profit of the coins that a trade has bought; 0 before the purchase. */
export const coinsProfitOf = ({ average_buy_price, buy_amount, profitPercent }: SmartTradeOrder): number =>
  (average_buy_price * buy_amount * profitPercent) / 100;

/**
 * Cost and profit of a trade that buys and then sells. Undefined for trades that only buy, and for sales of coins that the user
 * already had: their cost is unknown.
 */
export const tradeProfitOf = (
  bot: BotOf<'trailingStop' | 'smartTrade'>,
): Pick<TrailingStopOrder, 'investment' | 'profit'> | undefined => {
  // With a purchase price, a trailing stop buys the coins that it sells.
  if (bot.orderType === 'trailingStop')
    return bot.exchangeTrailingStopLimitOrder.buy ? bot.exchangeTrailingStopLimitOrder : undefined;
  const trade = bot.exchangeSmartTradeOrder;
  const isOneSided =
    trade.smartType === SmartTradeType.smart_trade_buy_only ||
    trade.smartType === SmartTradeType.smart_trade_sell_only;
  return isOneSided
    ? undefined
    : { investment: trade.average_buy_price * trade.buy_amount, profit: coinsProfitOf(trade) };
};
