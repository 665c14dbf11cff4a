import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { invalidFormError } from '@/bot/invalidFormError';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

interface InvestmentLimits {
  /** Minimum and maximum for the bot. Undefined while loading. */
  min?: Numeric;
  max?: Numeric;
  /** Available balance. Undefined while loading. */
  available?: Numeric;
  coin: string;
  precision: number;
  /** The form was submitted: an empty field is an error from then on. */
  isSubmitted?: boolean;
}

/** Returns an error text, or undefined if the investment is valid. The limits of the bot are checked before the balance. */
export const investProblem = (invest: string, limits: InvestmentLimits): string | undefined => {
  const { min: minInvestment, max: maxInvestment, available, coin, precision, isSubmitted } = limits;
  if (!isPositive(invest)) return isSubmitted ? $st('grid_error_invest') : undefined;
  const amount = new SafeDecimal(invest);
  if (isPositive(minInvestment) && amount.lessThan(minInvestment))
    return $st('bot_create_too_little', {
      amount: $num(minInvestment, { precision, coin, rounding: 'ceil' }),
    });
  // 0: the quota is used up.
  if (maxInvestment !== undefined && maxInvestment !== '' && amount.greaterThan(maxInvestment))
    return $st('running_amount_most', {
      amount: $num(maxInvestment, { precision, coin, rounding: 'floor' }),
    });
  return available !== undefined && amount.greaterThan(available)
    ? $st('trade_error_balance_not_enough')
    : undefined;
};

/** Throws an error if the investment is invalid. */
export const checkInvest = (invest: string, limits: Omit<InvestmentLimits, 'isSubmitted'>) => {
  const problem = investProblem(invest, { ...limits, isSubmitted: true });
  if (problem !== undefined) throw invalidFormError(problem);
};
