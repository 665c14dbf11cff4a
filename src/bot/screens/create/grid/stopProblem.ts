import { type PlainMessageId, $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** The grid that a stop belongs to. */
export interface StopSubject {
  trend: string;
  trigger: string;
  /** The latest price; nothing while it isn't known. */
  current?: Numeric;
  bottom: string;
  top: string;
}

type Rule = [other: Numeric | undefined, isWrong: (other: Numeric) => boolean, problem: PlainMessageId];

/** The first rule that a level breaks. What isn't set or known is no rule. */
const firstProblem = (rules: readonly Rule[]): string | undefined => {
  const broken = rules.find(([other, isWrong]) => isPositive(other) && isWrong(other));
  return broken && $st(broken[2]);
};

/** What is wrong with a stop-loss. Equal prices pass. */
export const stopLossProblem = (level: string, { trend, trigger, current, bottom }: StopSubject) => {
  const price = new SafeDecimal(level);
  const isAbove = (other: Numeric) => price.greaterThan(other);
  const isBelow = (other: Numeric) => price.lessThan(other);
  return firstProblem(
    trend === GridFuturesTrend.long
      ? [
          [trigger, isAbove, 'grid_bullish_stop_loss_error_3'],
          [current, isAbove, 'grid_bullish_stop_loss_error_2'],
        ]
      : [
          [trigger, isBelow, 'grid_bearish_stop_loss_error_3'],
          [current, isBelow, 'grid_bearish_stop_loss_error_2'],
          [bottom, isBelow, 'grid_bearish_stop_loss_error_1'],
        ],
  );
};

/** What is wrong with a take-profit. One that is reached at once would end the bot as it begins. */
export const takeProfitProblem = (level: string, { trend, trigger, current, top }: StopSubject) => {
  const price = new SafeDecimal(level);
  const isAbove = (other: Numeric) => price.greaterThan(other);
  const isBelow = (other: Numeric) => price.lessThan(other);
  if (trend === GridFuturesTrend.long)
    return firstProblem([
      isPositive(trigger)
        ? [trigger, isBelow, 'grid_bullish_take_profit_error_3']
        : [current, (other) => !isAbove(other), 'grid_bullish_take_profit_error_2'],
    ]);
  return firstProblem([
    [trigger, isAbove, 'grid_bearish_take_profit_error_3'],
    [current, (other) => !isBelow(other), 'grid_bearish_take_profit_error_2'],
    [top, isAbove, 'grid_bearish_take_profit_error_1'],
  ]);
};
