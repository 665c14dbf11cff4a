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
/** Limits are counted in it, whatever a shop asks for. */
export const limitCoin = 'USDT';

export type TypedLimits = Record<Period, string>;

export type LimitProblems = Partial<Record<Period, 'whole' | 'most'>>;

/**
 * Which limits can't be saved as they are typed: no whole amount, or more than the issuer allows. One that isn't told reads 0,
 * which is no limit: its user types one before any is saved.
 */
export const checkLimits = (typed: TypedLimits, limits: SpendingLimits): LimitProblems => {
  const wrong: LimitProblems = {};
  for (const period of periods)
    if (!REGEX.QUOTA.test(typed[period])) wrong[period] = 'whole';
    else if (limits[period].max_amount_limit && Number(typed[period]) > limits[period].max_amount_limit)
      wrong[period] = 'most';
  return wrong;
};

/** The first limit that a payment would pass, as far as they are known. */
export const limitPassedBy = (dollars: number, limits: SpendingLimits): Period | undefined =>
  periods.find((period) => {
    const { amount_limit: limit, used_amount_limit: used } = limits[period];
    // A payment can pass it alone, also where nobody tells what was spent before.
    return limit > 0 && (dollars > limit || used + dollars > limit);
  });
