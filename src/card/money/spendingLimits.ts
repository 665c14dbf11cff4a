import type { PlainMessageId } from '@/base/texts/translate';
import { REGEX } from '@/card/form/patterns';
import type { SpendingLimits } from '@/card/terms';

export const periods = ['TRANSACTION', 'DAY', 'MONTH'] as const;
export type Period = (typeof periods)[number];
export const limitNames: Record<Period, PlainMessageId> = {
  TRANSACTION: 'card_limit_single',
  DAY: 'card_limit_day',
  MONTH: 'card_limit_month',
};
/** Coin of all spending limits, whatever the currency of a payment. */
export const limitCoin = 'USDT';

export type EnteredLimits = Record<Period, string>;

/** `notWhole`: not a whole number above 0. `aboveMaximum`: higher than the issuer allows. */
export type LimitProblems = Partial<Record<Period, 'notWhole' | 'aboveMaximum'>>;

/**
 * Returns the limits that can't be saved, because they aren't whole numbers or exceed the issuer's maximum. A missing limit is 0,
 * which is invalid, so the user has to enter one before any is saved.
 */
export const checkLimits = (enteredLimits: EnteredLimits, limits: SpendingLimits): LimitProblems => {
  const problems: LimitProblems = {};
  for (const period of periods) {
    const entered = enteredLimits[period];
    const maximum = limits[period].max_amount_limit;
    if (!REGEX.QUOTA.test(entered)) problems[period] = 'notWhole';
    // A maximum of 0 means that there is none.
    else if (maximum && Number(entered) > maximum) problems[period] = 'aboveMaximum';
  }
  return problems;
};

/** The first known limit that a payment would exceed. Undefined if there is none. */
export const findExceededLimit = (dollars: number, limits: SpendingLimits): Period | undefined =>
  periods.find((period) => {
    const { amount_limit: limit, used_amount_limit: used } = limits[period];
    // The payment alone can exceed the limit, even if the amount spent before is unknown.
    return limit > 0 && (dollars > limit || used + dollars > limit);
  });
