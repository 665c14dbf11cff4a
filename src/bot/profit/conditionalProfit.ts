import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import type { SmartTradeOrder, TrailingStopOrder } from '@/bot/read/conditionalRecord';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import { SmartTradeType } from '@/bot/terms';
import { percentOf } from './figures';

/** The trigger price was reached, and the bot waits for the price to fall from its highest value. */
export const followsPrice = ({ state }: Pick<TrailingStopOrder, 'state'>) =>
  state === 'state_stop_price_test';

interface CostAndProfit {
  investment: number;
  profit: number;
}

/**
 * For a running bot that sells coins that the user already has. As their cost is unknown, the profit is what they have gained since
 * the trigger price.
 */
const saleOfHoldings = (order: TrailingStopOrder): CostAndProfit => {
  const { trigger: triggerPrice, amount, latestPrice } = order;
  const investment = triggerPrice * amount;
  const isTriggered = followsPrice(order) && amount > 0;
  return { investment, profit: isTriggered ? latestPrice * amount - investment : 0 };
};

/** For a running bot that buys the coins first. */
const purchaseAndSale = (order: TrailingStopOrder): CostAndProfit => {
  const { buy: plannedPrice, amount: plannedAmount, average_buy_price, buy_amount: boughtAmount } = order;
  const isBought = boughtAmount > 0;
  if (!isBought) return { investment: plannedPrice * plannedAmount, profit: 0 };
  const investment = (average_buy_price || plannedPrice) * boughtAmount;
  return { investment, profit: order.latestPrice * boughtAmount - investment };
};

/**
 * Adds the investment and the profit of a trailing take-profit: a bot that sells when the price has fallen by a percentage from its
 * highest value.
 */
export const _calcTrailingStopProfit = (
  order: TrailingStopOrder,
  botStatus: ExchangeOrderStatus,
): TrailingStopOrder => {
  // `buy` is the price at which the bot buys, or 0 if it sells existing coins.
  const { investment, profit } = order.buy === 0 ? saleOfHoldings(order) : purchaseAndSale(order);
  const isActive = botStatus === ExchangeOrderStatus.submitted || botStatus === ExchangeOrderStatus.canceling;
  // `trailing_stop_profit` is the final profit of a closed bot.
  return { ...order, investment, profit: isActive ? profit : order.trailing_stop_profit };
};

/** Adds the profit in percent of the purchase: 0 without one, as for orders that only sell. */
export const calcSmartTradeProfit = (
  order: SmartTradeOrder,
  { isRunning, price }: { isRunning: boolean; price: number },
): SmartTradeOrder => {
  const { average_buy_price, buy_amount: boughtAmount } = order;
  if (!boughtAmount) return { ...order, profitPercent: 0 };
  const investment = average_buy_price * boughtAmount;
  // Despite its name, `trailing_stop_profit` is the final profit of all closed smart trades.
  const profit = isRunning ? price * boughtAmount - investment : order.trailing_stop_profit;
  return { ...order, profitPercent: percentOf(profit, investment) };
};

/**
 * Profit of the coins that a smart trade has bought; 0 before the purchase. Its record only contains the percentage, from which this
 * calculates the amount.
 */
export const coinsProfitOf = ({ average_buy_price, buy_amount, profitPercent }: SmartTradeOrder): number =>
  (average_buy_price * buy_amount * profitPercent) / 100;

/**
 * Cost and profit of a trade that buys and then sells. Undefined for trades that only buy, and for sales of coins that the user
 * already had: their cost is unknown.
 */
export const tradeProfitOf = (bot: BotOf<'trailingStop' | 'smartTrade'>): CostAndProfit | undefined => {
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
