import { $st } from '@/base/texts/translate';
import { num } from '@/bot/card/figureTexts';
import { invalidForm } from '@/bot/invalidForm';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface Money {
  /** What can be spent, and the least that the bot takes; nothing while that isn't known. */
  available?: Numeric;
  least?: Numeric;
  coin: string;
  precision: number;
  /** The button has been pressed: from now on an empty field is a mistake too. */
  isPressed?: boolean;
}

/** What is wrong with an investment; nothing where all is well. */
export const investProblem = (invest: string, money: Money): string | undefined => {
  const { available, least, coin, precision, isPressed } = money;
  if (!isPositive(invest)) return isPressed ? $st('grid_error_invest') : undefined;
  const amount = new SafeDecimal(invest);
  if (available !== undefined && amount.greaterThan(available)) return $st('trade_error_balance_not_enough');
  if (!isPositive(least) || !amount.lessThan(least)) return undefined;
  const text = num(least, { precision, coin, rounding: 'ceil' });
  return $st('bot_create_too_little', { amount: text });
};

/** For requests: it throws what is wrong with an investment. */
export const checkInvest = (invest: string, money: Omit<Money, 'isPressed'>) => {
  const problem = investProblem(invest, { ...money, isPressed: true });
  if (problem !== undefined) throw invalidForm(problem);
};
