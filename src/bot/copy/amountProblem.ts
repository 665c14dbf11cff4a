import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { num } from '../card/figureTexts';
import { isPositive } from '../isPositive';
import { checkStopPercents } from '../rebalance/stopPercent';
import type { CopyChoice } from './copyRequest';

interface Limits {
  /** Nothing while they aren't known. */
  least?: Numeric;
  most?: Numeric;
  available?: Numeric;
  coin: string;
  precision: number;
  /** The button has been pressed: from now on an empty field is a mistake too. */
  isPressed?: boolean;
}

/** What is wrong with the money for a copy: the bot's own limits come before the balance. An amount at a limit is fine. */
export const amountProblem = (amount: string, limits: Limits): string | undefined => {
  const { least, most, available, coin, precision, isPressed } = limits;
  if (!isPositive(amount)) return isPressed ? $st('grid_error_invest') : undefined;
  const typed = new SafeDecimal(amount);
  if (least !== undefined && typed.lessThan(least))
    return $st('bot_create_too_little', { amount: num(least, { precision, coin, rounding: 'ceil' }) });
  if (isPositive(most) && typed.greaterThan(most))
    return $st('running_amount_most', { amount: num(most, { precision, coin, rounding: 'floor' }) });
  return available !== undefined && typed.greaterThan(available)
    ? $st('trade_error_balance_not_enough')
    : undefined;
};

/** Why a copy would end at once, or never. Lead traders are followed up to a sum, all others up to a percentage. */
export const stopProblem = (
  side: 'takeProfit' | 'stopLoss',
  choice: Pick<CopyChoice, 'amount' | 'takeProfit' | 'stopLoss'>,
  isSum: boolean,
): string | undefined => {
  const level = choice[side];
  if (!level) return undefined;
  if (!isSum) return checkStopPercents({ [side]: level });
  const canBeAny = side === 'takeProfit' || !isPositive(choice.amount);
  return isPositive(level) && (canBeAny || new SafeDecimal(level).lessThan(choice.amount))
    ? undefined
    : $st('copy_stop_passed');
};
