// Simulates the limit for changes of a portfolio.

import { RejectedRequestError } from '../../account/RejectedRequestError';
import { day, minute } from '../../core/spans';
import type { Staking } from './staking';

const maxDailyChanges = 5;
/** A redemption followed by a new investment within this time counts as a change of the portfolio. */
const changeWindow = 5 * minute;

/** Rejects redemptions from a portfolio after too many changes within 24 hours. */
export const checkChanges = (staking: Staking, userId: string, now: number) => {
  const recentEvents = staking
    .eventsOf(userId)
    // `group` is the portfolio that a product is a part of.
    .filter(({ product, time }) => product.group && time > now - day);
  const changes = recentEvents
    .filter(({ operation }) => operation === 'un-stake')
    .filter((redemption) =>
      recentEvents.some(
        ({ operation, time }) =>
          operation === 'stake' && time >= redemption.time && time < redemption.time + changeWindow,
      ),
    );
  // All redemptions of a request have its id.
  if (new Set(changes.map(({ uniqueId }) => uniqueId)).size >= maxDailyChanges)
    throw new RejectedRequestError(679, 'the portfolio was changed too often today');
};
