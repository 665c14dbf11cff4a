// Checks the leverage and size of simulated futures positions.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import type { Pair } from '../../market/pairs';
import type { JsonObject } from '../../market/wire';
import { highestLeverageOf, maxPositionValueAt } from '../futures/tiers';
import { formatMoney, type Money } from '../money';

/**
 * A missing leverage counts as 1. Fractions are cut off after the range check: 3.7 gives 3, but
 * 0.5 is rejected.
 */
export const leverageOf = ({ leverage }: JsonObject, pair: Pair): number => {
  const requestedLeverage = Number(leverage || 1);
  // The whole condition is negated because comparisons with NaN are false: text that isn't a
  // number is rejected, too.
  if (!(requestedLeverage >= 1 && requestedLeverage <= highestLeverageOf(pair)))
    throw new RejectedRequestError(-2021, 'invalid leverage');
  return Math.floor(requestedLeverage);
};

/**
 * Takes the value with leverage, not the margin. Exactly the maximum is still allowed.
 */
export const checkValue = (pair: Pair, leverage: number, value: Money) => {
  const maxValue = maxPositionValueAt(pair, leverage);
  if (value > maxValue)
    throw new RejectedRequestError(
      -2024,
      `more than ${formatMoney(maxValue)} can't be held at this leverage`,
    );
};
