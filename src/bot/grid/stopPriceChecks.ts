import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, GridStopType } from '@/base/trade/orderTypes';
import { type ExitMode } from '@/futures/exits/exit';
import { wouldTriggerNow } from '@/futures/exits/exitProblems';
import { type EnteredPrice, isAtLeast, isSet } from './enteredPrice';

// Checks of the take-profit and stop-loss prices that the user enters for a grid bot with a long or short trend. Each returns the
// text of the first error, or undefined if there is none. Neutral grids have other stops: see `neutralStopChecks.ts`.

interface Stops {
  trend: string;
  currentPrice: EnteredPrice;
  /** `currentPrice` is the trigger price, at which the bot starts. */
  isTriggerPrice?: boolean;
  takeProfit?: EnteredPrice;
  stopLoss?: EnteredPrice;
}

/**
 * Checks that the price hasn't passed a stop, which would close the bot immediately. Used for running bots and, despite its name,
 * for new ones. Expects the trend and the prices as displayed.
 */
export const checkTakeProfitAndStopLostForRunningOrder = (stops: Stops): string | undefined => {
  const { trend, currentPrice, isTriggerPrice, takeProfit, stopLoss } = stops;
  if (!isSet(currentPrice)) return undefined;
  const isLong = trend === GridFuturesTrend.long;
  const isPassed = (mode: ExitMode, price: EnteredPrice) =>
    isSet(price) && wouldTriggerNow(mode, isLong, price ?? 0, currentPrice ?? 0);
  // The texts with the number 3 name the trigger price, those with 2 the current price.
  if (isPassed('tp', takeProfit))
    return $st(`grid_${isLong ? 'bullish' : 'bearish'}_take_profit_error_${isTriggerPrice ? 3 : 2}`);
  if (isPassed('sl', stopLoss))
    return $st(`grid_${isLong ? 'bullish' : 'bearish'}_stop_loss_error_${isTriggerPrice ? 3 : 2}`);
  return undefined;
};

interface FormStops extends Stops {
  bottom: EnteredPrice;
  top: EnteredPrice;
  takeProfitType?: GridStopType;
  stopLossType?: GridStopType;
}

/** Price of a price stop, if set. The forms checked here never use the type `price_limit`. */
const priceOf = (price: EnteredPrice, type: GridStopType = GridStopType.price) =>
  type === GridStopType.price && isSet(price) ? price : undefined;

/**
 * For the form of a new long or short grid. Compares the stops with the range, too. Checks both stops separately, so that a valid
 * one doesn't hide an invalid one. Only price stops are checked.
 */
export const checkTakeProfitAndStopLost = (stops: FormStops): string | undefined => {
  const { trend, currentPrice, isTriggerPrice, bottom, top, takeProfitType, stopLossType } = stops;
  const takeProfit = priceOf(stops.takeProfit, takeProfitType);
  const stopLoss = priceOf(stops.stopLoss, stopLossType);
  if (trend === GridFuturesTrend.long) {
    if (takeProfit !== undefined && isAtLeast(bottom, takeProfit))
      return $st('grid_bullish_take_profit_error');
    if (stopLoss !== undefined && isAtLeast(stopLoss, top)) return $st('grid_bullish_stop_loss_error');
  } else {
    if (takeProfit !== undefined && isAtLeast(takeProfit, top)) return $st('grid_bealish_take_profit_error');
    if (stopLoss !== undefined && isAtLeast(bottom, stopLoss)) return $st('grid_bealish_stop_loss_error');
  }
  return checkTakeProfitAndStopLostForRunningOrder({
    trend,
    currentPrice,
    isTriggerPrice,
    takeProfit,
    stopLoss,
  });
};
