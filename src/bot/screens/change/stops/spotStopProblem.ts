import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/stopPriceChecks';
import { lateStopProblem } from '@/bot/loanGrid/lateStop';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';

const { triggerPrice, stopProfit, stopLoss } = ChangeTriggerPriceType;

const isShort = ({ trend }: GridOrder) => trend === GridFuturesTrend.short;

/** Falling prices reach the take-profit of a short grid, and the stop-loss of a long one. */
export const isReachedByFalling = (grid: GridOrder, type: ChangeTriggerPriceType) =>
  isShort(grid) ? type === stopProfit : type !== stopProfit;

/** Current stop prices. Stops of V5 grids can also refer to the profit; these are excluded. */
const stopPricesOf = (
  { exchangeGridV5Order: gridV5 }: ExchangeOrder,
  // Records of grids call the take-profit `trailing`.
  { trailing: takeProfitPrice, stop: stopLossPrice }: GridOrder,
) => ({
  takeProfit: gridV5 && !isPriceStop(gridV5.profit_stop_type) ? undefined : takeProfitPrice,
  stopLoss: gridV5 && !isPriceStop(gridV5.loss_stop_type) ? undefined : stopLossPrice,
});

/**
 * Checks a new trigger price, take-profit or stop-loss of a spot grid. `type` is the one that the user changes, `price` its new
 * value. Returns an error text if a stop would end the bot immediately, or if the bot would be liquidated before its stop-loss.
 * `canEndNow`: accepts a stop that would end the bot immediately.
 */
export const spotStopProblem = (
  order: ExchangeOrder,
  grid: GridOrder,
  type: ChangeTriggerPriceType,
  price: string,
  latestPrice: string,
  { canEndNow = false } = {},
) => {
  // The grid has a trigger price (`condition`) that the market hasn't reached yet.
  const isWaiting = grid.isConditionAndNotTriggered;
  const startPrice = type === triggerPrice ? price : grid.condition;
  const trend = isShort(grid) ? GridFuturesTrend.short : GridFuturesTrend.long;
  // A new trigger price can collide with both current stops. A new stop is checked alone.
  const stopsToCheck =
    type === triggerPrice
      ? stopPricesOf(order, grid)
      : { [type === stopProfit ? 'takeProfit' : 'stopLoss']: price };
  const problem = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice: isWaiting ? startPrice : latestPrice,
    ...stopsToCheck,
  });
  // The text of `problem` mentions the current price, which is wrong for a waiting grid: it was checked at its start price.
  if (problem && !canEndNow) return isWaiting ? $st('running_ends_at_once') : problem;
  return type === stopLoss ? lateStopProblem(price, trend, liquidationOfLoan(order)) : undefined;
};
