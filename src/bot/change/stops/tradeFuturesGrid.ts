import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { findPriceIndexInArr as nearestLevelIndex, gridLevels } from '@/bot/grid/levels';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { hasMovingRange } from '@/bot/read/gridFields';
import { CateType } from '@/bot/terms';
import type { Data } from '@/network/answer/fields';
import type { SafeDecimal } from '@/network/number/SafeDecimal';
import { type ChangedFields, isTradingState, type Move, noTrades, ordersOf } from './gridMove';
import { tradesBetween } from './gridTrades';

/** Number of sell orders that a futures grid has whenever its position is 0. */
const sellOrdersWithoutPosition = (
  { trend, initPrice }: FuturesGridOrder,
  levels: readonly SafeDecimal[],
): number => {
  const lastLevel = levels.length - 1;
  // The position of a long grid consists of the coins for its sell orders.
  if (trend === GridFuturesTrend.long) return 0;
  // A short grid has sold the coins that its buy orders buy back. Without a position, all orders are sell orders.
  if (trend === GridFuturesTrend.short) return lastLevel;
  // A neutral grid starts without a position, and with sell orders at all levels above the price.
  return lastLevel - nearestLevelIndex(levels, initPrice);
};

/**
 * Number of sell orders that a futures grid has now. Each filled buy order adds its size to the position, and is replaced by a sell
 * order. Sell orders do the opposite.
 */
const sellOrdersOf = (grid: FuturesGridOrder, levels: readonly SafeDecimal[], orderSize: number): number => {
  // Negative for a short position, which consists of filled sell orders.
  const filledBuyOrders = grid.position / orderSize;
  return sellOrdersWithoutPosition(grid, levels) + filledBuyOrders;
};

/** Position and balance of a futures grid after the trades on the way to a price. Undefined if they can't be predicted. */
export const tradeFuturesGrid = (
  grid: FuturesGridOrder,
  data: Data,
  { latestPrice, price, fees }: Move,
): ChangedFields | undefined => {
  const isShort = grid.trend === GridFuturesTrend.short;
  // The range would follow the price, and the grid would trade differently.
  if (hasMovingRange(data) && (isShort ? price < grid.low : price > grid.high)) return undefined;
  const orders = ordersOf(grid, data);
  const levels = gridLevels(orders)?.levels;
  if (!levels) return undefined;
  const sellOrders = sellOrdersOf(grid, levels, orders.orderSize);
  // A stop that waits for its limit price has cancelled the orders.
  const isTrading =
    isTradingState(data.status) && !grid.tpsl_close_pending && grid.cate_type !== CateType.FULLY_HEDGING;
  const trades = isTrading
    ? tradesBetween({ ...orders, sellOrders }, latestPrice, price, fees.futuresMakerFee)
    : noTrades;
  if (!trades) return undefined;
  const position = grid.position + Number(trades.base);
  // For example, a grid has bought 2 coins at 50. It sells one at 60, the new price, so its profit is 60 + 1 * 60 - 2 * 50 = 20.
  const costBefore = grid.position * grid.position_open_price;
  const profit = Number(trades.quote) + position * price - costBefore;
  // The profit becomes part of the balance, as if the position had just been opened at the new price.
  return { position, position_open_price: price, margin_balance: grid.margin_balance + profit };
};
