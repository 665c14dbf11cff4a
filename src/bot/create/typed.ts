import { isPositive } from '@/bot/isPositive';
import { textOf } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Numbers of bots, as they are typed and as they travel. Forms take percentages, servers fractions: 12.5 % is 0.125.

export const fractionOf = (percent = ''): string => new SafeDecimal(percent).div(100).toFixed();
export const percentOf = (fraction: Numeric): string => new SafeDecimal(fraction).times(100).toFixed();
/** What isn't set doesn't travel. */
export const optionalFraction = (percent?: string): string | undefined =>
  percent ? fractionOf(percent) : undefined;

/** A loss, typed with or without its sign, as a share of what the bot has earned: 12.5 % is -0.125. */
export const optionalLoss = (percent?: string): string | undefined =>
  percent ? new SafeDecimal(percent).abs().div(-100).toFixed() : undefined;

/** The same for a sum of money; empty where none is set. */
export const lostSum = (amount: string): string =>
  amount && new SafeDecimal(amount).abs().times(-1).toFixed();

/** What a server tells, as it was typed. What isn't set is empty; a 0 sets nothing either. */
export const typedNumber = (value: unknown): string => {
  const text = textOf(value);
  return isPositive(text) ? new SafeDecimal(text).toFixed() : '';
};

export const typedPercent = (fraction: unknown): string => {
  const text = typedNumber(fraction);
  return text && new SafeDecimal(text).times(100).toFixed();
};

const withoutSign = (value: unknown) => new SafeDecimal(textOf(value) ?? '').abs().toFixed();
/** A loss is typed without its sign, which servers may store. */
export const typedLoss = (fraction: unknown): string => typedPercent(withoutSign(fraction));
/** The same for a sum of money. */
export const typedLostSum = (amount: unknown): string => typedNumber(withoutSign(amount));
