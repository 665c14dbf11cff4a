import { type PlainMessageId, $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { isPositive } from '@/bot/isPositive';
import { lateStopProblem } from '@/bot/loanGrid/lateStop';
import { wouldTriggerNow } from '@/futures/exits/exitProblems';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Settings of a new spot grid to validate a stop against. Futures grids have a type of the same name. */
export interface StopSubject {
  /**
   * See `GridFuturesTrend`. A long grid profits from a rising price: its stop-loss is below the price, and its take-profit above.
   * For a short grid, the stop-loss is above the price, and the take-profit below.
   */
  trend: string;
  /** Price at which the bot starts. Empty if it starts immediately. */
  trigger: string;
  /** Undefined while loading. */
  current?: Numeric;
  bottom: string;
  top: string;
  /** Undefined without a loan, or while loading. */
  liquidation?: LiquidationPrice;
}

type Rule = [
  comparedPrice: Numeric | undefined,
  isViolated: (comparedPrice: Numeric) => boolean,
  problem: PlainMessageId,
];

/**
 * Error text of the first violated rule. Rules with an unset or unknown price are skipped. The ids of the texts end with 1 for
 * the price range, 2 for the current price, and 3 for the trigger price.
 */
const firstProblem = (rules: readonly Rule[]): string | undefined => {
  const violated = rules.find(
    ([comparedPrice, isViolated]) => isPositive(comparedPrice) && isViolated(comparedPrice),
  );
  return violated && $st(violated[2]);
};

// The exchange has stricter rules for short grids than for long ones, so the two checks below aren't symmetric:
// - Only the stops of short grids are compared with the price range.
// - If a long grid starts at a trigger price, the current price doesn't matter for its take-profit. At a current price of 150, it can
//   start at 140 and end at 145. The take-profit of a short grid must always be below the current price, too.

/** Returns an error text for a stop-loss, such as one that would end the bot immediately. */
export const stopLossProblem = (
  stopPrice: string,
  { trend, trigger, current, bottom, liquidation }: StopSubject,
) => {
  const isLong = trend === GridFuturesTrend.long;
  const isPassed = (price: Numeric) => wouldTriggerNow('sl', isLong, stopPrice, price);
  const isBelow = (price: Numeric) => new SafeDecimal(stopPrice).lessThan(price);
  const priceProblem = firstProblem(
    isLong
      ? [
          [trigger, isPassed, 'grid_bullish_stop_loss_error_3'],
          [current, isPassed, 'grid_bullish_stop_loss_error_2'],
        ]
      : [
          [trigger, isPassed, 'grid_bearish_stop_loss_error_3'],
          [current, isPassed, 'grid_bearish_stop_loss_error_2'],
          [bottom, isBelow, 'grid_bearish_stop_loss_error_1'],
        ],
  );
  // Bots with a loan must reach their stop-loss before they would be liquidated.
  return priceProblem ?? lateStopProblem(stopPrice, trend, liquidation);
};

/** Returns an error text for a take-profit. */
export const takeProfitProblem = (stopPrice: string, { trend, trigger, current, top }: StopSubject) => {
  const isLong = trend === GridFuturesTrend.long;
  const isPassed = (price: Numeric) => wouldTriggerNow('tp', isLong, stopPrice, price);
  const isAbove = (price: Numeric) => new SafeDecimal(stopPrice).greaterThan(price);
  if (isLong)
    return firstProblem([
      isPositive(trigger)
        ? [trigger, isPassed, 'grid_bullish_take_profit_error_3']
        : [current, isPassed, 'grid_bullish_take_profit_error_2'],
    ]);
  return firstProblem([
    [trigger, isPassed, 'grid_bearish_take_profit_error_3'],
    [current, isPassed, 'grid_bearish_take_profit_error_2'],
    [top, isAbove, 'grid_bearish_take_profit_error_1'],
  ]);
};
