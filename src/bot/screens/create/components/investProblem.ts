import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Money {
  /** Limits of the bot, and the available balance. Undefined while loading. */
  least?: Numeric;
  most?: Numeric;
  available?: Numeric;
  coin: string;
  precision: number;
  /** The form was submitted: an empty field is an error from then on. */
  isPressed?: boolean;
}

/** Returns an error text, or undefined if the investment is valid. The limits of the bot are checked before the balance. */
export const investProblem = (invest: string, money: Money): string | undefined => {
  const { least, most, available, coin, precision, isPressed } = money;
  if (!isPositive(invest)) return isPressed ? $st('grid_error_invest') : undefined;
  const amount = new SafeDecimal(invest);
  if (isPositive(least) && amount.lessThan(least))
    return $st('bot_create_too_little', { amount: $num(least, { precision, coin, rounding: 'ceil' }) });
  if (isPositive(most) && amount.greaterThan(most))
    return $st('running_amount_most', { amount: $num(most, { precision, coin, rounding: 'floor' }) });
  return available !== undefined && amount.greaterThan(available)
    ? $st('trade_error_balance_not_enough')
    : undefined;
};

/** Throws an error if the investment is invalid. */
export const checkInvest = (invest: string, money: Omit<Money, 'isPressed'>) => {
  const problem = investProblem(invest, { ...money, isPressed: true });
  if (problem !== undefined) throw invalidFormError(problem);
};
