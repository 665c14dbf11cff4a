import { isPositive } from '@/bot/isPositive';
import { toOptionalText } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// Converts numbers between forms and requests. Forms use percentages, servers fractions: 12.5 % is 0.125.

/** An empty percentage counts as 0. */
export const fractionOf = (percent = ''): string => new SafeDecimal(percent).div(100).toFixed();
export const percentOf = (fraction: Numeric): string => new SafeDecimal(fraction).times(100).toFixed();
/** Undefined if not set. */
export const optionalFraction = (percent?: string): string | undefined =>
  percent ? fractionOf(percent) : undefined;

/** Converts a loss, entered with or without a sign, to a negative fraction: 12.5 % becomes -0.125. Undefined for 0. */
export const optionalLoss = (percent?: string): string | undefined =>
  percent && Number(percent) ? new SafeDecimal(percent).abs().div(-100).toFixed() : undefined;

/** Converts an amount of loss, entered with or without a sign, to a negative one. Empty if not set. */
export const lossAmount = (amount: string): string =>
  amount && new SafeDecimal(amount).abs().times(-1).toFixed();

/** Converts a server value to the text of a form field. Empty for missing values, 0 and negative numbers. */
export const numberFieldValue = (value: unknown): string => {
  const text = toOptionalText(value);
  return isPositive(text) ? new SafeDecimal(text).toFixed() : '';
};

/** Converts a fraction from the server to the text of a field for percentages. */
export const percentFieldValue = (fraction: unknown): string => {
  const text = numberFieldValue(fraction);
  return text && new SafeDecimal(text).times(100).toFixed();
};

const withoutSign = (value: unknown) => new SafeDecimal(toOptionalText(value) ?? '').abs().toFixed();
/** Like `percentFieldValue`, for losses: they are entered without a sign, but can be stored with one. */
export const lossFieldValue = (fraction: unknown): string => percentFieldValue(withoutSign(fraction));
/** Like `numberFieldValue`, for amounts of loss, which can also be stored with a sign. */
export const lossAmountFieldValue = (amount: unknown): string => numberFieldValue(withoutSign(amount));
