import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Prices move while their user reads. How far one may have moved, as a part of it, for a yes to count all the same:

const slack = 0.01;
/** Who turns money into other money compares prices more closely. */
export const conversionSlack = 0.005;

/** Whether a price is still about the one that was seen. Where the user saw none, any price will do. */
export const isNearPrice = (now: Numeric | undefined, seen: Numeric | undefined, most = slack): boolean => {
  const [before, after] = [new SafeDecimal(orNaN(seen)), new SafeDecimal(orNaN(now))];
  return (
    !before.greaterThan(0) ||
    (after.greaterThan(0) && after.minus(before).abs().lessThanOrEqualTo(before.times(most)))
  );
};

/** Whether a price is worse by more than that for who buys or sells at it. */
export const isFarPrice = (side: 'BUY' | 'SELL', price: Numeric, current: Numeric, most = slack): boolean => {
  const known = new SafeDecimal(current);
  return side === 'BUY' ? known.times(1 + most).lessThan(price) : known.times(1 - most).greaterThan(price);
};

/**
 * Whether what was promised still holds: a sum that comes back, or one that is taken, with a minus. Only less is a change, and
 * what nobody can tell any more.
 */
export const isStillPromised = (now: Numeric | undefined, seen: Numeric): boolean => {
  const promised = new SafeDecimal(seen);
  const least = promised.minus(promised.abs().times(conversionSlack));
  return new SafeDecimal(orNaN(now)).greaterThanOrEqualTo(least);
};

/** Whether several sums still come to about what was seen. Not where one of them is unknown. */
export const isStillWorth = (now: readonly Numeric[], seen: Numeric): boolean =>
  SafeDecimal.sum(0, ...now).greaterThanOrEqualTo(new SafeDecimal(seen).times(1 - conversionSlack));
