import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/priceChecks';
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
const stopPricesOf = ({ exchangeGridV5Order: gridV5 }: ExchangeOrder, { trailing, stop }: GridOrder) => ({
  takeProfit: gridV5 && !isPriceStop(gridV5.profit_stop_type) ? undefined : trailing,
  stopLoss: gridV5 && !isPriceStop(gridV5.loss_stop_type) ? undefined : stop,
});

/**
 * Returns an error text if a stop would end the bot immediately, or could never be reached. `type` is the price that the user
 * changes, `price` its new value. `canEndNow`: accepts a stop that would end the bot immediately.
 */
export const spotStopProblem = (
  order: ExchangeOrder,
  grid: GridOrder,
  type: ChangeTriggerPriceType,
  price: string,
  latestPrice: string,
  { canEndNow = false } = {},
) => {
  const isWaiting = grid.isConditionAndNotTriggered;
  const startPrice = type === triggerPrice ? price : grid.condition;
  const trend = isShort(grid) ? GridFuturesTrend.short : GridFuturesTrend.long;
  const problem = checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice: isWaiting ? startPrice : latestPrice,
    // A new trigger price is checked against the current stops, a new stop against the price at which the grid starts or trades.
    ...(type === triggerPrice
      ? stopPricesOf(order, grid)
      : { [type === stopProfit ? 'takeProfit' : 'stopLoss']: price }),
  });
  // `problem` compares the stop with the current price, but a waiting grid is checked at its start price.
  if (problem && !canEndNow) return isWaiting ? $st('running_ends_at_once') : problem;
  return type === stopLoss ? lateStopProblem(price, trend, liquidationOfLoan(order)) : undefined;
};
