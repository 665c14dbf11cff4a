import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Money {
  /** What the bot takes, and what can be spent; nothing while that isn't known. */
  least?: Numeric;
  most?: Numeric;
  available?: Numeric;
  coin: string;
  precision: number;
  /** The button has been pressed: from now on an empty field is a mistake too. */
  isPressed?: boolean;
}

/** What is wrong with an investment; nothing where all is well. The bot's own limits come before the balance. */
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

/** For requests: it throws what is wrong with an investment. */
export const checkInvest = (invest: string, money: Omit<Money, 'isPressed'>) => {
  const problem = investProblem(invest, { ...money, isPressed: true });
  if (problem !== undefined) throw invalidForm(problem);
};
