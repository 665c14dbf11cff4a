import { type PlainMessageId, $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { LiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import { isPositive } from '@/bot/isPositive';
import { lateStopProblem } from '@/bot/loanGrid/lateStop';
import { isReached } from '@/futures/exits/exit';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The grid that a stop belongs to. */
export interface StopSubject {
  trend: string;
  trigger: string;
  /** The latest price; nothing while it isn't known. */
  current?: Numeric;
  bottom: string;
  top: string;
  /** Where its debt ends it; nothing where it borrows nothing, or while that isn't known. */
  liquidation?: LiquidationPrice;
}

type Rule = [other: Numeric | undefined, isWrong: (other: Numeric) => boolean, problem: PlainMessageId];

/** The first rule that a level breaks. What isn't set or known is no rule. */
const firstProblem = (rules: readonly Rule[]): string | undefined => {
  const broken = rules.find(([other, isWrong]) => isPositive(other) && isWrong(other));
  return broken && $st(broken[2]);
};

/** What is wrong with a stop-loss. One that is reached at once would end the bot as it begins. */
export const stopLossProblem = (
  level: string,
  { trend, trigger, current, bottom, liquidation }: StopSubject,
) => {
  const isLong = trend === GridFuturesTrend.long;
  const isPassed = (price: Numeric) => isReached('sl', isLong, level, price);
  const wrongSide = firstProblem(
    isLong
      ? [
          [trigger, isPassed, 'grid_bullish_stop_loss_error_3'],
          [current, isPassed, 'grid_bullish_stop_loss_error_2'],
        ]
      : [
          [trigger, isPassed, 'grid_bearish_stop_loss_error_3'],
          [current, isPassed, 'grid_bearish_stop_loss_error_2'],
          [bottom, (other) => new SafeDecimal(level).lessThan(other), 'grid_bearish_stop_loss_error_1'],
        ],
  );
  return wrongSide ?? lateStopProblem(level, trend, liquidation);
};

/** The same for a take-profit. */
export const takeProfitProblem = (level: string, { trend, trigger, current, top }: StopSubject) => {
  const isLong = trend === GridFuturesTrend.long;
  const isPassed = (price: Numeric) => isReached('tp', isLong, level, price);
  if (isLong)
    return firstProblem([
      isPositive(trigger)
        ? [trigger, isPassed, 'grid_bullish_take_profit_error_3']
        : [current, isPassed, 'grid_bullish_take_profit_error_2'],
    ]);
  return firstProblem([
    [trigger, isPassed, 'grid_bearish_take_profit_error_3'],
    [current, isPassed, 'grid_bearish_take_profit_error_2'],
    [top, (other) => new SafeDecimal(level).greaterThan(other), 'grid_bearish_take_profit_error_1'],
  ]);
};
