import { REGEX } from '../form/patterns';
import type { SpendingLimits } from '../terms';

export const periods = ['TRANSACTION', 'DAY', 'MONTH'] as const;
export type Period = (typeof periods)[number];
export type TypedLimits = Record<Period, string>;

/** Nothing may be saved of what isn't known in full: a limit that is missing isn't 0. */
export const areKnown = (limits: SpendingLimits): boolean =>
  periods.every((period) => limits[period].amount_limit >= 0 && limits[period].max_amount_limit >= 0);

export type LimitProblems = Partial<Record<Period, 'whole' | 'most'>>;

/** Which limits can't be saved as they are typed: no whole amount, or more than the issuer allows. */
export const checkLimits = (typed: TypedLimits, limits: SpendingLimits): LimitProblems => {
  const wrong: LimitProblems = {};
  for (const period of periods)
    if (!REGEX.QUOTA.test(typed[period])) wrong[period] = 'whole';
    else if (!(Number(typed[period]) <= limits[period].max_amount_limit)) wrong[period] = 'most';
  return wrong;
};
