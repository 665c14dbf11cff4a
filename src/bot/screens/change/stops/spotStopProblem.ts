import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { checkTakeProfitAndStopLostForRunningOrder as reachedStopProblem } from '@/bot/grid/stopPriceChecks';
import { lateStopProblem } from '@/bot/loanGrid/lateStop';
import { liquidationOfLoan } from '@/bot/loanGrid/liquidationOfLoan';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';

const { stopProfit: takeProfitType, stopLoss: stopLossType } = ChangeTriggerPriceType;
/** A take-profit or stop-loss. */
export type SpotStopType = typeof takeProfitType | typeof stopLossType;

/** Spot grids profit from rising prices, unless their record says "short". */
const trendOf = ({ trend }: GridOrder) =>
  trend === GridFuturesTrend.short ? GridFuturesTrend.short : GridFuturesTrend.long;

/** Falling prices reach the take-profit of a short grid, and the stop-loss of a long one. */
export const isReachedByFalling = (grid: GridOrder, type: SpotStopType) =>
  type === (trendOf(grid) === GridFuturesTrend.short ? takeProfitType : stopLossType);

interface StopPrices {
  takeProfit?: number | string;
  stopLoss?: number | string;
}

/** Current stop prices. Stops of V5 grids can also refer to the profit; these are excluded. */
const currentStopPricesOf = (
  { exchangeGridV5Order: gridV5 }: ExchangeOrder,
  grid: GridOrder,
): StopPrices => ({
  // Records of grids call the take-profit `trailing`.
  takeProfit: gridV5 && !isPriceStop(gridV5.profit_stop_type) ? undefined : grid.trailing,
  stopLoss: gridV5 && !isPriceStop(gridV5.loss_stop_type) ? undefined : grid.stop,
});

/**
 * Error text if a stop would end the bot immediately. `triggerPrice`: the price at which the grid starts, if it is still waiting.
 * Its stops are then compared with that price instead of the latest one.
 */
const earlyEndProblem = (
  grid: GridOrder,
  stopPrices: StopPrices,
  { triggerPrice, latestPrice }: { triggerPrice: number | string; latestPrice: string },
): string | undefined => {
  const trend = trendOf(grid);
  if (!grid.isConditionAndNotTriggered)
    return reachedStopProblem({ trend, currentPrice: latestPrice, ...stopPrices });
  const isReached = reachedStopProblem({ trend, currentPrice: triggerPrice, ...stopPrices }) !== undefined;
  // The text of `reachedStopProblem` would name the current price.
  return isReached ? $st('running_ends_at_once') : undefined;
};

/** Error text if the bot's current stops would end it immediately after it starts at a new trigger price. */
export const triggerPriceProblem = (
  order: ExchangeOrder,
  grid: GridOrder,
  triggerPrice: string,
  latestPrice: string,
) => earlyEndProblem(grid, currentStopPricesOf(order, grid), { triggerPrice, latestPrice });

/**
 * Error text if a new take-profit or stop-loss would end the bot immediately, or if the bot would be liquidated before it reaches
 * its stop-loss. `canEndNow`: accepts a stop that would end the bot immediately.
 */
export const spotStopProblem = (
  order: ExchangeOrder,
  grid: GridOrder,
  type: SpotStopType,
  price: string,
  latestPrice: string,
  { canEndNow = false } = {},
) => {
  const newStop = type === takeProfitType ? { takeProfit: price } : { stopLoss: price };
  const problem = earlyEndProblem(grid, newStop, { triggerPrice: grid.condition, latestPrice });
  if (problem !== undefined && !canEndNow) return problem;
  return type === stopLossType ? lateStopProblem(price, trendOf(grid), liquidationOfLoan(order)) : undefined;
};
